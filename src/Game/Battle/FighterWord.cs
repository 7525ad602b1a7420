using Quenvar.Forge;

namespace Quenvar.Lirra.BattleUI;

/// <summary>A word behind a fighter's back for what no number tells: that he dodged, parried, stood firm, or is broken.</summary>
public sealed class FighterWord : Component
{
    const float Duration = .95f, Arrival = .1f, FadeAt = .7f, Rise = .22f, Behind = .85f;

    [Element] Label word = null!;
    Vector3 place;
    float age = Duration;

    /// <summary>"dodge", "parry", "endure" or "break", which are also the styles of the words.</summary>
    public void Show(BattleFighter fighter, string name)
    {
        // There neither his weapon nor the numbers over his head are in its way.
        (place, age) = (fighter.Find(Bone.Chest) with { X = fighter.X - Behind * fighter.Facing, Z = 0 }, 0);
        (word.Text, word.Style) = ($"battle/message/{name}".Get(), name);
        // That a fighter goes on through a blow happens often, and changes least.
        word.FontSize = name == "endure" ? 38 : 56;
    }

    public void Clear() => age = Duration;

    protected override void OnFrame()
    {
        word.Visible = age < Duration && World.Stage != null;
        if (!word.Visible)
            return;
        age += Clock.Delta;
        var screen = World.Screen;
        var shown = World.Stage!.Camera.ToPicture(place + Rise * age / Duration * Vector3.UnitY, screen.Size.X / screen.Size.Y);
        word.Rect.Shift = new(shown.X * screen.Size.X, shown.Y * screen.Size.Y);
        word.Rect.Scale = new(1 + .6f * Math.Max(0, 1 - age / Arrival));
        word.Alpha = Math.Min(1, (Duration - age) / (Duration * (1 - FadeAt)));
    }
}
