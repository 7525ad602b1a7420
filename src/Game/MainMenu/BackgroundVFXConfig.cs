using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The particles around the fighter in the main menu, by background. They add to the arena's own effects.</summary>
static class BackgroundVFXConfig
{
    const string DefaultVFX = "motes";

    static readonly Dictionary<string, (string Effect, Vector3? Tint)> bySprite = new()
    {
        ["Zevozur"] = ("embers", new(1, .75f, .35f)),
        ["Horksbane"] = ("leaves", null),
        ["Quillmark"] = ("petals", null),
        ["Zarodezer"] = ("embers", new(.55f, 1, .75f)),
        ["Talon"] = ("snow", null),
        ["Ethereal"] = ("embers", new(.8f, .55f, 1)),
        ["Cyber"] = ("embers", new(.5f, .85f, 1)),
        ["Rivuvovu_Stage03"] = ("embers", new(1, .45f, .2f)),
    };

    public static LiveEffect? Show(string spriteName, StageEffects effects)
    {
        var (effect, tint) = bySprite.GetValueOrDefault(spriteName, (DefaultVFX, null));
        return effects.Keep(effect, default, tint: tint);
    }
}
