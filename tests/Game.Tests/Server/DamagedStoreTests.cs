using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class DamagedStoreTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("lirra-").FullName;

    readonly string[] manyIDs = [.. Enumerable.Range(0, 100).Select(number => $"{number}")];

    string StoreFile => Path.Combine(folder, StoreOwner.FileName);

    [Theory]
    [InlineData("halved"), InlineData("zeroed"), InlineData("emptied"), InlineData("overwritten")]
    public void The_newest_sound_copy_takes_the_place_of_a_damaged_store(string damage)
    {
        Faults.Expect("records cannot be read");
        var today = new DateTime(2027, 3, 5, 12, 0, 0, DateTimeKind.Utc);
        using (var documents = new Documents(StoreFile, new()))
            for (var day = -4; day <= 0; day++)
            {
                documents.Run(() => documents.Add("day", new SocialLink($"{day}", new string('x', 100_000))));
                new StoreCopies(StoreFile).MakeDaily(today.AddDays(day), TestContext.Current.CancellationToken);
            }
        string[] copies = [.. Directory.GetFiles(Path.Combine(folder, "copies")).Order()];
        Assert.Equal(StoreCopies.KeptCopies, copies.Length);
        foreach (var file in new[] { StoreFile, copies[^1] })
            File.WriteAllBytes(file, Damage(File.ReadAllBytes(file)));

        using var restored = new Documents(StoreFile, new());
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

    /// <param name="pageType">What a page of this kind begins with: the file's header, an inner page of a table, or one with rows.</param>
    [Theory]
    [InlineData('S', 0), InlineData(5, 0), InlineData(13, 10)]
    public void Only_what_stood_on_a_lost_page_comes_from_a_copy(byte pageType, int most)
    {
        Faults.Expect("records cannot be read");
        const int PageSize = 4096;
        string[] ids = [.. Enumerable.Range(100, 200).Select(number => $"player {number}")];
        using (var documents = new Documents(StoreFile, new()))
        {
            Write(documents, "old");
            new StoreCopies(StoreFile).MakeDaily(DateTime.UtcNow.AddDays(-1), TestContext.Current.CancellationToken);
            Write(documents, "new");
        }
        var file = File.ReadAllBytes(StoreFile);
        var page = Enumerable.Range(0, file.Length / PageSize).Select(page => file.AsMemory(page * PageSize, PageSize))
            .First(page => page.Span[0] == pageType && (most == 0 || page.Span.IndexOf("player 200"u8) >= 0));
        page.Span.Clear();
        File.WriteAllBytes(StoreFile, file);

        using var saved = new Documents(StoreFile, new());
        string[] states = [.. ids.Select(id => saved.Run(() => saved.Find<SocialLink>(id)!.PlayerID))];
        Assert.InRange(states.Count(state => state == "old"), Math.Min(most, 1), most);
        Assert.Equal(most > 0, saved.Recovery?.IsPartial == true);

        void Write(Documents documents, string state) => documents.Run(() =>
        {
            foreach (var id in ids)
                documents.Add(id, new SocialLink(state, new string('x', 500)));
            return true;
        });
    }

    [Theory, InlineData("later"), InlineData("earlier"), InlineData("copied")]
    public void A_log_of_another_moment_does_no_harm(string moment)
    {
        Write("right");
        new StoreCopies(StoreFile).MakeDaily(DateTime.UtcNow, TestContext.Current.CancellationToken);
        var store = File.ReadAllBytes(moment == "copied" ? Directory.GetFiles(Path.Combine(folder, "copies")).Single() : StoreFile);
        if (moment == "later")
            Write("other");
        CrashAfter("another");
        if (moment == "earlier")
        {
            var log = File.ReadAllBytes($"{StoreFile}-wal");
            Write("right");
            store = File.ReadAllBytes(StoreFile);
            File.WriteAllBytes($"{StoreFile}-wal", log);
        }
        File.WriteAllBytes(StoreFile, store);
        using var restored = new Documents(StoreFile, new());
        Assert.Null(restored.Recovery);
        Assert.All(manyIDs, id => Assert.Equal("right", restored.Run(() => restored.Find<SocialLink>(id)?.PlayerID)));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_log_of_a_crash_counts(bool isStoreCutOff)
    {
        Faults.Expect("records cannot be read");
        Write("old");
        CrashAfter("new");
        // On a full disk, a copy ends after any page.
        if (isStoreCutOff)
            using (var file = File.OpenWrite(StoreFile))
                file.SetLength(file.Length / 2 & -4096);
        using var saved = new Documents(StoreFile, new());
        Assert.Equal("new", saved.Run(() => saved.Find<SocialLink>(manyIDs[0])?.PlayerID));
    }

    void Write(string state)
    {
        using var documents = new Documents(StoreFile, new());
        documents.Run(() => manyIDs.Select(id => documents.Add(id, new SocialLink(state, new string('x', 5000)))).Count());
    }

    /// <summary>Leaves the first document's new state in the log alone.</summary>
    void CrashAfter(string state)
    {
        string[] files = [StoreFile, $"{StoreFile}-wal"];
        using (var documents = new Documents(StoreFile, new()))
        // While something reads, the log does not move into the store.
        using (new StoreReader(StoreFile))
        {
            documents.Run(() => documents.Add(manyIDs[0], new SocialLink(state, "")));
            Array.ForEach(files, file => File.Copy(file, $"{file}-kept"));
        }
        Array.ForEach(files, file => File.Move($"{file}-kept", file, overwrite: true));
    }

    [Fact]
    public void Removed_documents_do_not_come_back_from_free_pages()
    {
        Faults.Expect("records cannot be read");
        using (var documents = new Documents(StoreFile, new()))
        {
            documents.Run(() => manyIDs.Select(id => documents.Add(id, new SocialLink(id, new string('x', 500)))).Count());
            documents.Run(() =>
            {
                Array.ForEach(manyIDs[1..], documents.Remove<SocialLink>);
                return true;
            });
        }
        using (var file = File.OpenWrite(StoreFile))
            file.Write(new byte[100]);
        using var saved = new Documents(StoreFile, new());
        Assert.Equal(["0"], saved.Run(saved.GetIDs<SocialLink>));
    }

    [Fact]
    public void The_last_sound_state_of_a_document_outlives_all_copies_of_a_damaged_one()
    {
        Faults.Expect("cannot be read");
        using var documents = new Documents(StoreFile, new());
        documents.Run(() => documents.Add("player", new SocialLink("sound", "")));
        for (var daysAgo = StoreCopies.KeptCopies + 1; daysAgo >= 0; daysAgo--)
        {
            new StoreCopies(StoreFile).MakeDaily(DateTime.UtcNow.AddDays(-daysAgo), TestContext.Current.CancellationToken);
            Sql(StoreFile, "update documents set json=cast('{\"player_id\":[}' as blob)");
        }
        Assert.Equal("sound", documents.Run(() => documents.Find<SocialLink>("player")?.PlayerID));
    }

    static void Sql(string store, string statement)
    {
        using var connection = Database.Open(store);
        using var command = connection.CreateCommand();
        command.CommandText = statement;
        command.ExecuteNonQuery();
    }

    [Fact]
    public void An_unreadable_account_keeps_its_player_file_and_harms_nobody_else()
    {
        Faults.Expect("cannot be read");
        using var server = new TestServer();
        var (damaged, other) = (server.Register(Life.InClan), server.Register(Life.InClan));
        damaged.SignOut();
        Sql(Path.Combine(server.Folder, StoreOwner.FileName),
            $"update documents set json=cast('{{' as blob) where kind='account' and id='{damaged.ID}'");
        Assert.Equal(ErrorCode.BadRequest, damaged.Refused(new GetUserRequest(damaged.Secret) { PlayerID = damaged.ID }));
        var clans = server.Server.Features.Get<ClanRegistry>();
        other.Edit(player => Assert.NotNull(clans.Refresh(clans.FindMembership(player)!.Clan).Find(damaged.ID)));
        server.Now += TimeSpan.FromDays(1);
        Assert.NotEmpty(other.Ask(new GetGlobalLeaderboard()).Rows);
    }

    public void Dispose() => Directory.Delete(folder, true);
}
