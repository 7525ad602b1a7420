using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// A fighter's health bar, with a ghost of what was just lost or is about to be gained. The health of a boss is split over
/// several bars: the topmost shows in front of the next one, with their number.
/// </summary>
sealed class HpBar(ProgressBar bar)
{
    const float Duration = .12f, FillDuration = .5f, BlendSpeed = 3;

    /// <summary>The least width while the fighter lives, in canvas units: six pixels of a small window, and the frame of the bar.</summary>
    const float MinWidth = 14;

    static readonly Color burning = new(0xFF, 0xB8, 0x70), cursed = new(0xC8, 0x78, 0xFF);
    static readonly Color lost = Find("hpGhost"), gained = Find("hpGain"), drained = Find("hpDrained");

    PlayerStatusEffectController effects = null!;
    float fxBlend, max, hpPerStack, ghostDelay, ghostTransition;

    // The last change: two values that move from their starts to the same end, the trailing one after a delay, and its age.
    float leading, trailing, leadingFrom, trailingFrom, to, age, duration = Duration;
    bool isGain;

    /// <summary>Overtime drains health continuously, so the bar shows no ghost.</summary>
    public bool IsOvertime { get; set; }

    /// <summary>How many bars are left, this one included.</summary>
    public int Stack { get; private set; } = 1;

    static Color Find(string name) => World.Current.Screen.Painter.FindColor(name) ?? Color.White;

    public void Init(PlayerController player, float hp, float maxHP, bool isStacked = false)
    {
        var config = player.Gameplay.Setup.Data.GameConfig;
        hpPerStack = isStacked ? config.BossHealthPerBar : 0;
        ghostDelay = config.GhostBarDelay;
        ghostTransition = config.GhostBarTransitionDuration;
        effects = player.StatusEffectController;
        fxBlend = 0;
        max = maxHP;
        to = leading = trailing = leadingFrom = trailingFrom = hp;
        age = float.MaxValue;
        IsOvertime = false;
        Draw();
    }

    public void Change(float hp, float maxHP, BattleTransactionSource source)
    {
        var shown = isGain ? trailing : leading;
        var ghost = Math.Max(leading, trailing);
        isGain = hp > to;
        max = maxHP;
        duration = Duration;
        bar.GhostTint = isGain ? gained : effects.HasEffect<Curse>() ? drained : lost;
        leadingFrom = shown;
        var isSilent = IsOvertime || source is BattleTransactionSource.Overtime or BattleTransactionSource.TournamentSpecialMode;
        trailingFrom = isSilent ? hp : isGain ? shown : ghost;
        isGain = isGain && !isSilent;
        to = hp;
        age = 0;
    }

    public void SetMaxHp(float maxHP) => max = maxHP;

    /// <summary>Fills an empty bar in one sweep.</summary>
    public void Fill(float hp)
    {
        leadingFrom = trailingFrom = 0;
        to = max = hp;
        isGain = false;
        age = 0;
        duration = FillDuration;
    }

    public void Update(float seconds)
    {
        age += seconds;
        var way = Math.Min(1, age / duration);
        leading = float.Lerp(leadingFrom, to, duration == FillDuration ? way * (2 - way) : way);
        trailing = float.Lerp(trailingFrom, to, Ease.InOut.At(Math.Clamp((age - duration - ghostDelay) / ghostTransition, 0, 1)));
        // Overtime, a curse and the last bar of a boss have a tint.
        var isCursed = effects.HasEffect<Curse>();
        fxBlend += ((IsOvertime || isCursed || (hpPerStack > 0 && Stack == 1) ? 1 : 0) - fxBlend) * Math.Min(1, BlendSpeed * seconds);
        bar.Tint = Shade(isCursed ? cursed : burning, fxBlend);
        Draw();
    }

    static Color Shade(Color color, float strength)
    {
        return new(Part(color.R), Part(color.G), Part(color.B));

        byte Part(byte value) => (byte)float.Lerp(255, value, strength);
    }

    void Draw()
    {
        var (shown, ghost) = isGain ? (trailing, leading) : (leading, trailing);
        Stack = hpPerStack > 0 ? Math.Max(1, (int)MathF.Ceiling(shown / hpPerStack)) : 1;
        if (hpPerStack > 0)
            bar.Style = Stack > 1 ? "boss" : "bossLast";
        (bar.Min, bar.Max) = hpPerStack > 0 ? ((Stack - 1) * hpPerStack, Stack * hpPerStack) : (0, max);
        var least = to > 0 ? bar.Min + (bar.Max - bar.Min) * MinWidth / Math.Max(MinWidth, bar.Rect.Width) : 0;
        bar.Value = Math.Max(shown, least);
        bar.GhostValue = ghost;
    }
}
