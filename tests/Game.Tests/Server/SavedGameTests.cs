using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Microsoft.Data.Sqlite;
using Quenvar.Json;
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

/// <summary>Saved games of earlier versions keep opening. The fixture was written by such a version: never make it anew.</summary>
public sealed class SavedGameTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("lirra-").FullName;

    public SavedGameTests() => File.Copy(Path.Combine(AppContext.BaseDirectory, "Server", "Saves", "version-0.db"), StoreFile);

    string StoreFile => Path.Combine(folder, "lirra.db");

    static IEnumerable<Type> Kinds => typeof(Account).Assembly.GetTypes().Where(type => type.IsDefined(typeof(StoredAttribute), false));

    [Fact]
    public void The_first_version_opens_with_every_value_that_it_had()
    {
        var before = Sql("select kind, id, cast(json as text) from documents");
        using var documents = new Documents(StoreFile, new());
        foreach (var row in before)
        {
            var type = Kinds.Single(type => Plain(StoredAttribute.KindOf(type)) == Plain(row[0]));
            var find = typeof(Documents).GetMethod(nameof(Documents.Find))!.MakeGenericMethod(type);
            var now = documents.Run(() => JsonText.Write(find.Invoke(documents, [row[1]])));
            Assert.Empty(Values(JsonNode.Parse(row[2]), row[0]).Except(Values(JsonNode.Parse(now), row[0])));
        }
        Assert.Equal(7, before.DistinctBy(row => row[0]).Count());

        static string Plain(string name) => name.Replace("_", "").ToLowerInvariant();

        static IEnumerable<string> Values(JsonNode? node, string path) => node switch
        {
            JsonObject members => members.SelectMany(member => Values(member.Value, $"{path}.{Plain(member.Key)}")),
            JsonArray items => items.SelectMany((item, index) => Values(item, $"{path}[{index}]")),
            _ => [$"{path} = {node}"],
        };
    }

    [Fact]
    public void Its_player_signs_in_and_is_in_the_indexes()
    {
        using var server = LocalServer.Start(folder);
        Assert.Equal("Odile", Assert.IsType<SocialPerson>(new SocialGraph(server).Find("first-save")).FirstName);
        using var game = new TestGame(server).Connect();
        var player = game.Ask(new GetUserRequest("first-save-secret", "first-save")).ModelData;
        Assert.Equal(("Odile", 1), (player.User.Name, player.PlayerStats.Stats.GamesWon));
    }

    [Fact]
    public void A_newer_store_is_refused_and_left_as_it_is()
    {
        Sql($"pragma user_version={StoreUpgrade.All.Count + 1}");
        var before = File.ReadAllBytes(StoreFile);
        Assert.Throws<NewerStoreException>(() => LocalServer.Start(folder));
        Assert.Equal(before, File.ReadAllBytes(StoreFile));
        Assert.Null(LocalServer.FindRunning(folder));
    }

    [Fact]
    public void Kinds_and_members_have_stored_names_and_upgrades_have_consecutive_numbers()
    {
        Assert.Distinct(Kinds.Select(StoredAttribute.KindOf));
        Assert.Equal(Enumerable.Range(1, StoreUpgrade.All.Count), StoreUpgrade.All.Select(upgrade => upgrade.Version));
        HashSet<Type> seen = [];
        string[] unnamed = [.. Kinds.SelectMany(Unnamed)];
        Assert.True(unnamed.Length == 0, $"These need [JsonPropertyName] or [JsonIgnore]: {string.Join(", ", unnamed)}");

        IEnumerable<string> Unnamed(Type type)
        {
            if (!seen.Add(type))
                return [];
            var form = JsonText.Options.GetTypeInfo(type);
            if (form.ElementType != null)
                return Unnamed(form.ElementType);
            return form.Properties.Where(member => member.Get != null).SelectMany(member =>
                member.AttributeProvider!.IsDefined(typeof(JsonPropertyNameAttribute), inherit: true)
                    ? Unnamed(member.PropertyType) : [$"{type.Name}.{member.Name}"]);
        }
    }

    List<string[]> Sql(string statement)
    {
        using var connection = new SqliteConnection($"Data Source={StoreFile};Pooling=false");
        connection.Open();
        using var reader = new SqliteCommand(statement, connection).ExecuteReader();
        List<string[]> rows = [];
        while (reader.Read())
            rows.Add([.. Enumerable.Range(0, reader.FieldCount).Select(reader.GetString)]);
        return rows;
    }

    public void Dispose() => Directory.Delete(folder, true);
}
