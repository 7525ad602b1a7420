using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Who plays the other fighter: a <see cref="ComputerOpponent"/>, or a person through an <see cref="OnlineMatch"/>.</summary>
public interface IBattleOpponent
{
    /// <summary>Both fighters and their room.</summary>
    MatchmakingData Match { get; }

    /// <summary>The game data as it was when the opponent was found. The whole fight runs on it, whatever live update arrives.</summary>
    GameData Rules { get; }

    /// <summary>The player's fighter is stepped first.</summary>
    bool IsLocalMaster { get; }

    /// <summary>The stamina of both fighters at the start of a round, if it is not the usual amount.</summary>
    long? InitialStamina => null;

    /// <summary>Called when the battle begins. The returned object is disposed when the battle ends, in whatever way.</summary>
    IDisposable? Start(BattleKind kind);

    /// <summary>Gives the fight its sources of input.</summary>
    /// <param name="recorder">For spectators; null when the battle is not recorded.</param>
    void Bind(MainGameplayManager gameplay, ReplayRecorder? recorder);

    /// <summary>Waits until the other game has come to the same point.</summary>
    /// <param name="received">Gets the payload that one of the two games has sent.</param>
    IEnumerator Meet(string? payload = null, Action<string?>? received = null)
    {
        yield break;
    }

    /// <summary>Sets the random seeds of the coming round.</summary>
    IEnumerator SeedRound(MainGameplayManager gameplay);

    void InitHud(BattleDialog hud) { }

    /// <summary>Tells spectators that the match is over, and with which emote; empty for none.</summary>
    void SendWinnerEmote(string emoteID) { }

    /// <summary>The window was minimised or restored. A fight against a person goes on all the same.</summary>
    void OnAppPaused(bool isPaused) { }
}
