using System.Text.Json;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Xunit.Sdk;

namespace Quenvar.Tests;

/// <summary>Tests of the checks on which other tests and tools rely.</summary>
public sealed class FaultFindingTests
{
    [Fact]
    public void An_error_on_another_thread_ends_a_wait_and_a_timeout_names_its_condition()
    {
        using var game = new TestGame();
        var hasCome = false;
        Assert.Contains("hasCome", Assert.Throws<FailException>(() => game.Until(() => hasCome, .05f)).Message);
        new Thread(() => SafeInvoke.Invoke(() => throw new InvalidOperationException("swallowed"))).Start();
        Assert.Contains("swallowed", Assert.Throws<FailException>(() => game.Until(() => hasCome)).Message);
    }

    [Fact]
    public void Records_differ_by_their_values_and_not_by_their_order()
    {
        using var server = new TestServer();
        var player = server.Register(Life.Rich);
        var mine = player.Data;
        Assert.True(mine.IsTutorialFinished(server.GameData));
        Assert.False(mine.User.PresetValidationFailedDict[mine.User.ActivePreset]);

        mine.Cards.Replace(mine.Cards.Reverse());
        Assert.Empty(Differences());
        mine.Cards[3].Amount++;
        mine.Equipments.RemoveAt(0);
        Assert.Equal(["/cards[]/amount", "/equipment"], Differences().Select(line => line.Split(':')[0]));

        IEnumerable<string> Differences() =>
            RecordDifferences.Between(RecordDifferences.ToJson(mine), RecordDifferences.ToJson(player.Data));
    }

    [Fact]
    public void A_server_refuses_a_game_of_another_build()
    {
        using var game = new TestGame();
        var connection = game.Server.GetConfig("").GameServer!;
        var parameters = RequestLine.Sign(new GetDataVersionRequest(), connection);
        parameters.Remove("passwd");
        parameters["client_version"] += "-other";
        parameters["passwd"] = Encryption.GenerateRequestHash(parameters!, connection.Password);

        var line = new RequestLine(new GetDataVersionRequest().ActionName, parameters);
        var reply = JsonElement.Parse(game.Server.Requests.Answer(line, new Caller(_ => { })));
        Assert.Equal((int)ErrorCode.ForceUpdate, reply.GetProperty("error").GetProperty("error_code").GetInt32());
    }
}
