using System.Text.Json;
using Quenvar.Json;
using Quenvar.Lirra.SignIn;

namespace Quenvar.Bench;

/// <summary>The only account of a server. It sends real requests, and each advances the server's clock.</summary>
sealed class Player : IDisposable
{
    /// <summary>The time for a click and for reading its result.</summary>
    static readonly TimeSpan requestTime = TimeSpan.FromSeconds(3);

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("lirra-");
    readonly Caller caller;
    readonly PlayerFile file;
    PlayerData? data;
    MatchmakingData? announcedMatch;

    public Player(DateTime start, int seed, Life life)
    {
        Server = LocalServer.Start(new ServerOptions { Folder = folder.FullName, StoppedAt = start, Seed = seed });
        caller = new(Receive);
        Server.StartFeatures();
        file = Server.AddPlayer(life);
    }

    public LocalServer Server { get; }
    public GameData GameData => Server.Content.Data;
    public DateTime Now => Server.Clock.Now;

    /// <summary>What the server has stored, read again after each request.</summary>
    public PlayerData Data => data ??= Server.Run(documents => documents.Find<Account>(file.PlayerID)!.Data);
    public LirraUser User => Data.User;
    public int Power => EquipmentPowerCalculator.GetEquipmentsPower(GameData, User.Level, Worn);
    public PVPRank Rank => User.GetPVPRank(GameData)!;

    /// <summary>The equipment and the deck of the active preset.</summary>
    public PlayerEquipment[] Worn =>
        [.. Data.EquipmentPresets[User.ActivePreset].Select(piece => Data.Equipments.Find(piece.EquipmentDbId)!)];
    public PlayerCard[] Deck => [.. Data.CardPresets[User.ActivePreset].Select(card => Data.Cards.Find(card.GameDataID)!)];

    /// <summary>Pieces that no preset wears, the cheapest first.</summary>
    public IEnumerable<PlayerEquipment> Spares
    {
        get
        {
            var worn = Data.EquipmentPresets.Values.SelectMany(preset => preset).Select(piece => piece.EquipmentDbId).ToHashSet();
            return Data.Equipments.Where(piece => !worn.Contains(piece.EquipmentDbId) && !piece.IsLocked)
                .OrderBy(piece => piece.GetEquipmentLevel(GameData)!.SellValue);
        }
    }

    public void SignIn() => Ask(new GetUserRequest(file.Secret) { PlayerID = file.PlayerID });
    public void SignOut() => Server.SignOut(caller);

    public void Wait(TimeSpan time)
    {
        Server.Clock.Shift += time;
        Server.Tick();
        data = null;
    }

    /// <summary>Sends a request and returns its reply. A refusal throws, because the player only asks for what the rules allow.</summary>
    public T Ask<T>(GameRequest<T> request) where T : class
    {
        var reply = Server.Call(request, caller);
        Wait(requestTime);
        return reply;
    }

    /// <summary>Changes the stored account.</summary>
    public void Edit(Action<Account> change)
    {
        Server.Change(file.PlayerID, change);
        data = null;
    }

    /// <summary>Looks for an opponent in the tournament until the server announces one.</summary>
    public MatchmakingData FindTournamentMatch()
    {
        announcedMatch = null;
        Ask(new EnqueueTournamentMatch("eu"));
        while (announcedMatch == null)
            Wait(requestTime);
        return announcedMatch;
    }

    void Receive(byte[] line)
    {
        var pushed = JsonElement.Parse(line);
        if (pushed.TryGetProperty("event", out var name) && name.ValueEquals(MatchmakingData.TournamentActionName))
            announcedMatch = pushed.GetProperty("payload").Deserialize<MatchmakingData>(JsonText.Options);
    }

    public void Dispose()
    {
        Server.Dispose();
        folder.Delete(recursive: true);
    }
}
