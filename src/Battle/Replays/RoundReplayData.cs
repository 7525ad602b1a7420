using System.Text.Json.Serialization;

namespace Quenvar.Lirra.Battle;

/// <summary>The record of one round: fighters, seeds and inputs. The same record is stored, sent to spectators and played.</summary>
public sealed class RoundReplayData
{
    /// <summary>Steps without input after the last recorded one, in which the fight reaches the end of the round.</summary>
    const int ReplayFrameEndBuffer = 1000;

    /// <summary>Both fighters by their player ids.</summary>
    [JsonPropertyName("replayData")] public SortedDictionary<string, PlayerReplayData> Players { get; init; } = new(StringComparer.Ordinal);

    /// <summary>The length of a step. It is the same everywhere, and playback counts steps, not time.</summary>
    [JsonPropertyName("NetworkFrameTime")] public FP NetworkFrameTime { get; init; } = MainGameplayManager.StepTime;
    [JsonPropertyName("GameplaySeed")] public int GameplaySeed { get; set; }

    /// <summary>Shuffles the deck of the fighter whose game recorded the round.</summary>
    [JsonPropertyName("LocalSeed")] public int LocalSeed { get; set; }
    [JsonPropertyName("RemoteSeed")] public int RemoteSeed { get; set; }

    /// <summary>Whether the master's game recorded the round. Seeds and results are those of the recording side.</summary>
    [JsonPropertyName("isRecordedByMaster")] public bool IsRecordedByMaster { get; init; }

    /// <summary>
    /// The results of the earlier rounds for the fighter whose game recorded this one. The round that decides a match ends differently.
    /// </summary>
    [JsonPropertyName("earlierRounds")] public BattleWinState[] EarlierRounds { get; set; } = [];

    /// <summary>The stamina of both fighters at the start, if a match against the computer changed it.</summary>
    [JsonPropertyName("initialStamina")] public long? InitialStamina { get; init; }

    /// <summary>The special modes of the tournament.</summary>
    [JsonPropertyName("specialModes")] public IReadOnlyList<TournamentSpecialModeLiveops> SpecialModes { get; init; } = [];

    /// <summary>The state right before the step that ended the round; 0 while it is not over.</summary>
    [JsonPropertyName("stateHash")] public ulong StateHash { get; set; }

    [JsonIgnore] public PlayerReplayData Master => Players.Values.First(player => player.IsMasterClient);
    [JsonIgnore] public PlayerReplayData Slave => Players.Values.First(player => !player.IsMasterClient);

    /// <summary>Both fighters are known, one of them as master.</summary>
    public bool HasData() => Players.Count == 2 && Players.Values.Count(player => player.IsMasterClient) == 1;

    /// <summary>Records a step and drops all later ones.</summary>
    public void AddDeltaFrame(int frame, byte masterInput, byte slaveInput)
    {
        Master.SetInputAtFrame(frame, masterInput);
        Slave.SetInputAtFrame(frame, slaveInput);
    }

    public void MarkRoundEnded()
    {
        foreach (var player in Players.Values)
            player.MarkEndRound();
    }

    /// <summary>Adds the steps without input, which are not stored.</summary>
    public void FillNetworkFramesForReplay()
    {
        var target = Players.Values.Max(player => player.Inputs.Count) + ReplayFrameEndBuffer;
        foreach (var player in Players.Values)
            player.FillNetworkFrames(target);
        MarkRoundEnded();
    }

    /// <summary>The next round of the same match, before its first step.</summary>
    public RoundReplayData CreateNext(int gameplaySeed, int localSeed, int remoteSeed, BattleWinState[] earlierRounds)
    {
        var next = new RoundReplayData
        {
            IsRecordedByMaster = IsRecordedByMaster, InitialStamina = InitialStamina, SpecialModes = SpecialModes,
            GameplaySeed = gameplaySeed, LocalSeed = localSeed, RemoteSeed = remoteSeed, EarlierRounds = earlierRounds,
        };
        foreach (var (id, player) in Players)
            next.Players.Add(id, new() { Player = player.Player, IsMasterClient = player.IsMasterClient, AINumber = player.AINumber });
        return next;
    }
}

/// <summary>One fighter of a recorded round, with a byte for each step.</summary>
public sealed class PlayerReplayData
{
    /// <summary>Longer than any round lasts: a number from outside must not decide how much memory it takes.</summary>
    public const int MaxFrames = 16_384;

    readonly List<byte> networkInputs = new(2048);

    [JsonPropertyName("Player")] public MatchmakingUserData Player { get; init; } = new();

    /// <summary>The master's input comes first in each step.</summary>
    [JsonPropertyName("IsMasterClient")] public bool IsMasterClient { get; init; }

    /// <summary>In this round.</summary>
    [JsonPropertyName("damageDone")] public int DamageDone { get; set; }

    /// <summary>The number of the computer opponent; null for a player.</summary>
    [JsonPropertyName("aiNumber")] public int? AINumber { get; init; }

    /// <summary>The inputs as they are written: only the steps that have one.</summary>
    [JsonPropertyName("networkFrameToInput")]
    public SortedDictionary<int, byte> InputDictionary
    {
        get => new(Enumerable.Range(0, networkInputs.Count).Where(frame => networkInputs[frame] != 0)
            .ToDictionary(frame => frame, frame => networkInputs[frame]));
        init
        {
            foreach (var (frame, input) in value)
                SetInputAtFrame(frame, input);
        }
    }

    [JsonIgnore] public IReadOnlyList<byte> Inputs => networkInputs;

    public void SetInputAtFrame(int frame, byte input)
    {
        FillNetworkFrames(frame);
        networkInputs.Add(input);
    }

    /// <summary>Cuts the inputs or adds empty ones.</summary>
    public void FillNetworkFrames(int count)
    {
        if (count is < 0 or > MaxFrames)
            throw new System.Text.Json.JsonException($"No round has a step {count}");
        if (count < networkInputs.Count)
            networkInputs.RemoveRange(count, networkInputs.Count - count);
        while (networkInputs.Count < count)
            networkInputs.Add(0);
    }

    public void MarkEndRound() => networkInputs.Add(NetInput.RoundEndTag);

    /// <summary>
    /// Creates the fighter for the rules. The equipment of a computer opponent comes from the game data, not from the record.
    /// </summary>
    public PlayerBattleData CreateFighter(GameData data)
    {
        if (AINumber is { } number && data.GetAIEquipmentData(number) is { } opponent)
            Player.AIBattleData = new(opponent, Player.User.Name, (int)Player.User.PVPRating);
        return PlayerBattleData.Create(data, Player);
    }
}
