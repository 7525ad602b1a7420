using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class DamagedStoreTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("lirra-").FullName;

    string StoreFile => Path.Combine(folder, StoreOwner.FileName);

    [Theory]
    [InlineData("halved"), InlineData("zeroed"), InlineData("emptied"), InlineData("overwritten")]
    public void The_newest_sound_copy_takes_the_place_of_a_damaged_store(string damage)
    {
        Faults.Expect("records cannot be read");
        var today = new DateTime(2027, 3, 5, 12, 0, 0, DateTimeKind.Utc);
        using (var documents = new Documents(StoreFile))
            for (var day = -4; day <= 0; day++)
            {
                documents.Run(() => documents.Add("day", new SocialLink($"{day}", new string('x', 100_000))));
                new StoreCopies(StoreFile).MakeDaily(today.AddDays(day));
            }
        string[] copies = [.. Directory.GetFiles(Path.Combine(folder, "copies")).Order()];
        Assert.Equal(StoreCopies.KeptCopies, copies.Length);
        foreach (var file in new[] { StoreFile, copies[^1] })
            File.WriteAllBytes(file, Damage(File.ReadAllBytes(file)));

        using var restored = new Documents(StoreFile);
        Assert.Equal((today.AddDays(-1), "-1"),
            (restored.Recovery?.CopyTime, restored.Run(() => restored.Find<SocialLink>("day")!.PlayerID)));
        Assert.NotEmpty(Directory.GetFiles(folder, "lirra.db.damaged-*"));

        byte[] Damage(byte[] bytes) => damage switch
        {
            "halved" => bytes[..(bytes.Length / 2)],
            "zeroed" => [.. bytes[..4096], .. new byte[bytes.Length - 4096]],
            "emptied" => [],
            _ => [.. bytes.Select(_ => (byte)'?')],
        };
    }

    [Fact]
    public void An_unreadable_account_keeps_its_player_file_and_harms_nobody_else()
    {
        Faults.Expect("cannot be read");
        using var server = new TestServer();
        var (damaged, other) = (server.Register(Life.InClan), server.Register(Life.InClan));
        damaged.SignOut();
        using (var connection = Database.Open(Path.Combine(server.Folder, StoreOwner.FileName)))
        using (var command = connection.CreateCommand())
        {
            command.CommandText = $"update documents set json=cast('{{' as blob) where kind='account' and id='{damaged.ID}'";
            command.ExecuteNonQuery();
        }
        Assert.Equal(ErrorCode.BadRequest, damaged.Refused(new GetUserRequest(damaged.Secret) { PlayerID = damaged.ID }));
        var clans = server.Server.Features.Get<ClanRegistry>();
        other.Edit(player => Assert.NotNull(clans.Refresh(clans.FindMembership(player)!.Clan).Find(damaged.ID)));
        server.Now += TimeSpan.FromDays(1);
        Assert.NotEmpty(other.Ask(new GetGlobalLeaderboard()).Rows);
    }

    public void Dispose() => Directory.Delete(folder, true);
}
