namespace Quenvar.Lirra.Showcase;

/// <summary>Every style of number, each as three quick blows, below a fighter's summary panel that loses health with them.</summary>
[GalleryEntry("battle-numbers")]
sealed class NumbersGallery : Component
{
    const float MaxHP = 1500, MaxStamina = 10, Spacing = .95f;
    const int Blows = 3;

    StageEffects effects = null!;

    protected override void OnStart()
    {
        var stage = World.Stage = new() { Background = new(0x3E, 0x4A, 0x64) };
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 1, 8.5f), Vector3.UnitY, 34);
        effects = new(stage, FighterStudio.Instance.Effects);
        Object.Add<Canvas>();
        StartRoutine(Strike(World.Layouts.Build<PlayerPanel>(Object)));
    }

    IEnumerator Strike(PlayerPanel panel)
    {
        var styles = Enum.GetValues<NumberStyle>();
        for (var round = 0; ; round++)
        {
            panel.Init("Aldric Vane", MaxHP, MaxStamina, level: 12, pvpRating: 1340, winCount: round % 3);
            for (var blow = 1; blow <= Blows; blow++)
            {
                // The last four styles go with a word, not with a number.
                foreach (var style in styles)
                    effects.Number(style < NumberStyle.Break ? 64 * blow : 0, style, new(Spacing * ((int)style - styles.Length / 2), 0, 0));
                panel.UpdateHPBar(MaxHP - 300 * blow);
                panel.UpdateStaminaBar(MaxStamina - 2 * blow);
                yield return Wait.Seconds(.17);
            }
            yield return Wait.Seconds(.6);
        }
    }

    protected override void OnFrame() => effects.Advance(Clock.Delta);
}
