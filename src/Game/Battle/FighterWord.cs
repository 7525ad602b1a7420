using Quenvar.Forge;

namespace Quenvar.Lirra.BattleUI;

/// <summary>A word behind a fighter for events without a number: a dodge, a parry, an endured hit or broken poise.</summary>
public sealed class FighterWord : Component
{
    const float Duration = .95f, Arrival = .1f, FadeAt = .7f, Rise = .22f, Behind = .85f;

    [Element] Label word = null!;
    Vector3 place;
    float age = Duration;

    /// <summary>"dodge", "parry", "endure" or "break", which are also the styles of the words.</summary>
    public void Show(BattleFighter fighter, string name)
    {
        // Behind the fighter, neither his weapon nor the damage numbers cover the word.
        place = fighter.Find(Bone.Chest) with { X = fighter.X - Behind * fighter.Facing, Z = 0 };
        age = 0;
        word.Text = $"battle/message/{name}".Get();
        word.Style = name;
        // Endured hits are frequent and matter least.
        word.FontSize = name == "endure" ? 38 : 56;
    }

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
