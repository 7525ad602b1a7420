using Quenvar.Forge;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Campaign;

/// <summary>The player and a chapter's opponent face to face. A fire burns behind a boss.</summary>
public sealed class ChapterDetailAvatarsRenderer : AvatarRenderer
{
    const float Spread = .58f, Turn = 42;

    StageEffects? effects;

    public void SetAvatars(Look opponent, bool isBoss)
    {
        var (left, right) = (GetAvatar("left_avatar"), GetAvatar("right_avatar"));
        left.Placement.LocalPosition = new(-Spread, 0, 0);
        left.Placement.LocalEuler = new(0, -Turn, 0);
        right.Placement.LocalPosition = new(Spread, 0, 0);
        right.Placement.LocalEuler = new(0, Turn - 180, 0);
        left.Object.GetOrAdd<PlayerAvatar>();
        right.Wear(opponent);
        effects = new(Stage, FighterStudio.Instance.Effects);
        effects.Keep(isBoss ? "great fire" : "embers", isBoss ? new(1.5f, -.5f, -2.6f) : default, tint: new(1, .5f, .2f));
    }

    protected override void OnFrame() => effects?.Advance(Clock.Delta);
}
