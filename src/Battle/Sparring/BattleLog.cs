/*
 * Builds the log in memory from the events of a running fight. The public Follow subscribes to the
 * events of the round and the match, and the private one to those of a single fighter; both end in
 * Log, which appends one line. Nothing unsubscribes, so following the same fight twice doubles its
 * lines. SaveToFile writes what has been gathered so far and keeps it, so a later save repeats it.
 */
using System.Globalization;
using System.Text;

namespace Quenvar.Lirra.Battle;

/// <summary>A text log of a fight: cards, hits, effects and perks with their times, and the state hash of each round.</summary>
public sealed class BattleLog
{
    readonly StringBuilder text = new();

    public void Log(string line) => text.AppendLine(line);
    public override string ToString() => text.ToString();

    /// <summary>Returns the path of the new file.</summary>
    public string SaveToFile(string folder, DateTime localTime)
    {
        // The name is exact to the second: a second save to the same folder within that second
        // replaces the first.
        var path = Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"Battle Log {localTime:yyyyMMdd HHmmss}"));
        File.WriteAllText(path, ToString());
        return path;
    }

    /// <summary>Writes down what happens in a fight from now on. The master is called "left".</summary>
    /// <param name="getName">Gives the name of a card.</param>
    public void Follow(MainGameplayManager gameplay, Func<GameDataCard, string> getName)
    {
        Follow(gameplay.Master, "left ", getName);
        Follow(gameplay.Slave, "right", getName);
        var score = gameplay.Score;
        gameplay.OvertimeStarted += () => Log("        Overtime");
        gameplay.RoundEnded += (mine, _) =>
        {
            // The draw is tested first, because RoundWon is true for both fighters then.
            var outcome = mine.RoundDraw ? "a draw" : mine.RoundWon ? "left wins" : "right wins";
            Log(FormattableString.Invariant($"Round {score.RoundCount}: {outcome} after {mine.RoundTime:0.0} s"));
        };
        gameplay.BattleEnded += () => Log($"{score.MasterWins} : {score.SlaveWins}, {score.Draws} draws");

        // Remembers the previous step, so that the hash is written once, after the step in which
        // the round stopped being active.
        var wasActive = false;
        gameplay.Stepped += () =>
        {
            if (wasActive && !gameplay.IsRoundActive)
                Log($"State {gameplay.StateHash:x16}\n");
            wasActive = gameplay.IsRoundActive;
        };
    }

    void Follow(PlayerController player, string side, Func<GameDataCard, string> getName)
    {
        var gameplay = player.Gameplay;
        player.CardUseStarted += card => Say($"plays {getName(card.GameData)}");
        player.HitLanded += hit => Say($"  hits for {hit.FinalDamage}{(hit.BlockResult == BlockResultType.Blocked ? ", blocked" : "")}"
            + (hit.IsComboAttack && gameplay.Setup.Data.GameConfigLive.IsComboReductionState(hit.PreviousGetHitType) ? ", combo" : ""));
        player.Dodged += () => Say("  dodges");
        player.Parried += () => Say("  parries");
        player.StatusEffectController.EffectApplied += effect => Say($"  has {effect.GetType().Name}");
        player.PerkController.PerkEffectActivated += perk => Say($"  perk {perk} acts");
        player.PerkController.PerkEffectDeactivated += perk => Say($"  perk {perk} ends");

        void Say(string what)
        {
            // Health is read when the event fires, master first whoever acts. At 7.5 s with 1500
            // and 980 health, a line begins "  7.50   1500 : 980  ".
            var (left, right) = (gameplay.Master.BattleController.CurrentHP, gameplay.Slave.BattleController.CurrentHP);
            Log(FormattableString.Invariant($"{(double)gameplay.Time,6:0.00}  {left,5} : {right,-5} {side} {what}"));
        }
    }
}
