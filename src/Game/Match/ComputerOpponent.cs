using Quenvar.Lirra.Battle;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Match;

/// <summary>The computer plays the opponent on this machine: one of the game data, or a resident that the server announced.</summary>
public sealed class ComputerOpponent(MatchmakingData match) : IBattleOpponent
{
    /// <summary>An opponent of the game data, in a match that the server has not described.</summary>
    public ComputerOpponent(AIBattleData opponent) : this(SinglePlayerManager.GetMatchmakingData(opponent)) { }

    public MatchmakingData Match => match;
    public GameData Rules { get; } = GameData.Current.Snapshot();
    public bool IsLocalMaster => true;
    public long? InitialStamina => Rules.AIConfigs.FirstOrDefault()?.InitialStamina;

    public IDisposable? Start(BattleKind kind)
    {
        BattleController.Instance.Enter(StateType.Singleplayer);
        // The window may have been minimised during the search.
        OnAppPaused(World.Current.IsPaused);
        return null;
    }

    /// <summary>An opponent of the game data has its own difficulty; a resident gets that of the rank.</summary>
    public void Bind(MainGameplayManager gameplay, ReplayRecorder? recorder)
    {
        var fighter = gameplay.EnemyController;
        var described = match.OpponentData;
        var remaining = gameplay.Setup.BossHP is { } hp ? hp / fighter.PlayerBattleData.Stats.MaxHP : FP.One;
        var difficulty = described.AIBattleData?.GetDifficulty(remaining) ?? described.User.GetPVPRank(Rules)?.AIDifficulty;
        fighter.EnableAI(true, difficulty, Random.Shared.Next());
    }

    public IEnumerator SeedRound(MainGameplayManager gameplay)
    {
        gameplay.SetSeed(Random.Shared.Next(), Random.Shared.Next(), Random.Shared.Next());
        yield break;
    }

    /// <summary>Pauses the fight while the window is minimised.</summary>
    public void OnAppPaused(bool isPaused) => World.Current.Clock.Scale = isPaused ? 0 : 1;
}
