using Quenvar.Engine;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Battles;

/// <summary>
/// A fighter's health, and behind it for a moment what was just lost. A boss has more than one bar holds: it shows the
/// topmost of several, and how many there are.
/// </summary>
/// <param name="extra">Lies over the bar as far as health is above its maximum.</param>
sealed class HpBar(ProgressBar bar, Panel extra)
{
    const float Duration = .12f;

    PlayerBattleController body = null!;
    float hpPerStack, ghostDelay, ghostTransition;

    // What shows now, where its last change began and leads to, and the time since then.
    float shown, ghost, from, ghostFrom, to, age;

    /// <summary>While everybody loses health by and by there is nothing to see behind it.</summary>
    public bool IsOvertime { get; set; }

    /// <summary>How many bars are left, this one included.</summary>
    public int Stack { get; private set; } = 1;

    public void Init(PlayerController player, bool isStacked)
    {
        var config = player.Gameplay.Setup.Data.GameConfig;
        (hpPerStack, ghostDelay, ghostTransition) = (isStacked ? config.BossHealthPerBar : 0, config.GhostBarDelay, config.GhostBarTransitionDuration);
        body = player.BattleController;
        to = shown = ghost = (float)body.CurrentHP;
        (age, IsOvertime) = (float.MaxValue, false);
        Draw();
    }

    public void Change(BattleActionTransaction transaction)
    {
        var hp = (float)body.CurrentHP;
        var isSilent = IsOvertime || transaction.Source is BattleTransactionSource.Overtime or BattleTransactionSource.TournamentSpecialMode;
        ghostFrom = ghost = isSilent || hp > to ? hp : Math.Max(ghost, shown);
        (from, to, age) = (shown, hp, 0);
    }

    public void Update(float seconds)
    {
        if (age > Duration + ghostDelay + ghostTransition)
            return;
        age += seconds;
        shown = float.Lerp(from, to, Math.Min(1, age / Duration));
        ghost = float.Lerp(ghostFrom, to, Ease.InOut.At(Math.Clamp((age - Duration - ghostDelay) / ghostTransition, 0, 1)));
        Draw();
    }

    void Draw()
    {
        var max = (float)body.MaxHP;
        Stack = hpPerStack > 0 ? Math.Max(1, (int)MathF.Ceiling(shown / hpPerStack)) : 1;
        (bar.Min, bar.Max) = hpPerStack > 0 ? ((Stack - 1) * hpPerStack, Stack * hpPerStack) : (0, max);
        (bar.Value, bar.GhostValue) = (shown, ghost);
        extra.Visible = hpPerStack == 0 && shown > max;
        extra.Rect.Scale = new(Math.Clamp((shown - max) / max, 0, 1), 1);
    }
}
