using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// A fighter's health, and behind it for a moment what it just lost or is about to gain. A boss has more than one bar holds: it
/// shows the topmost of several, the next one below it, and how many there are.
/// </summary>
sealed class HpBar(ProgressBar bar)
{
    const float Duration = .12f, FillDuration = .5f, BlendSpeed = 3;

    static readonly Color burning = new(0xFF, 0xB8, 0x70), cursed = new(0xC8, 0x78, 0xFF);
    static readonly Color lost = Find("hpGhost"), gained = Find("hpGain"), drained = Find("hpDrained");

    PlayerStatusEffectController effects = null!;
    float fxBlend, max, hpPerStack, ghostDelay, ghostTransition;

    // What shows now, where its last change began and leads to, and the time since then. One end goes ahead, the other follows.
    float first, last, firstFrom, lastFrom, to, age, duration = Duration;
    bool isGain;

    /// <summary>While everybody loses health by and by there is nothing to see behind it.</summary>
    public bool IsOvertime { get; set; }

    /// <summary>How many bars are left, this one included.</summary>
    public int Stack { get; private set; } = 1;

    static Color Find(string name) => World.Current.Screen.Painter.FindColor(name) ?? Color.White;

    public void Init(PlayerController player, float hp, float maxHP, bool isStacked = false)
    {
        var config = player.Gameplay.Setup.Data.GameConfig;
        (hpPerStack, ghostDelay, ghostTransition) = (isStacked ? config.BossHealthPerBar : 0, config.GhostBarDelay, config.GhostBarTransitionDuration);
        (effects, fxBlend, max) = (player.StatusEffectController, 0, maxHP);
        to = first = last = firstFrom = lastFrom = hp;
        (age, IsOvertime) = (float.MaxValue, false);
        Draw();
    }

    public void Change(float hp, float maxHP, BattleTransactionSource source)
    {
        var shown = isGain ? last : first;
        var ghost = Math.Max(first, last);
        (isGain, max, duration) = (hp > to, maxHP, Duration);
        bar.GhostTint = isGain ? gained : effects.HasEffect<Curse>() ? drained : lost;
        firstFrom = shown;
        var isSilent = IsOvertime || source is BattleTransactionSource.Overtime or BattleTransactionSource.TournamentSpecialMode;
        lastFrom = isSilent ? hp : isGain ? shown : ghost;
        (isGain, to, age) = (isGain && !isSilent, hp, 0);
    }

    public void SetMaxHp(float maxHP) => max = maxHP;

    /// <summary>Fills an empty bar in one sweep.</summary>
    public void Fill(float hp)
    {
        (firstFrom, lastFrom, to, max) = (0, 0, hp, hp);
        (isGain, age, duration) = (false, 0, FillDuration);
    }

    public void Update(float seconds)
    {
        age += seconds;
        var way = Math.Min(1, age / duration);
        first = float.Lerp(firstFrom, to, duration == FillDuration ? way * (2 - way) : way);
        last = float.Lerp(lastFrom, to, Ease.InOut.At(Math.Clamp((age - duration - ghostDelay) / ghostTransition, 0, 1)));
        // Overtime and a curse eat at health, and its bar says so. So does the last one of a boss.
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
        var (shown, ghost) = isGain ? (last, first) : (first, last);
        Stack = hpPerStack > 0 ? Math.Max(1, (int)MathF.Ceiling(shown / hpPerStack)) : 1;
        if (hpPerStack > 0)
            bar.Style = Stack > 1 ? "boss" : "bossLast";
        (bar.Min, bar.Max) = hpPerStack > 0 ? ((Stack - 1) * hpPerStack, Stack * hpPerStack) : (0, max);
        (bar.Value, bar.GhostValue) = (shown, ghost);
    }
}
