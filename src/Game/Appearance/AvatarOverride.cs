using Quenvar.Forge;

namespace Quenvar.Lirra.Appearance;

/// <summary>
/// Replaces what equipment and weapon type give a character: its looks, clips, sounds and cameras. Used for bosses.
/// </summary>
public sealed record AvatarOverride
{
    /// <summary>The state under which <see cref="Emote"/> is installed.</summary>
    public const string EmoteState = "emote_override";

    /// <summary>Replaces body and armour; the weapon of this look is not used.</summary>
    public Look? Parts { get; init; }

    /// <summary>Its model decides the weapon type.</summary>
    public WeaponLook? Weapon { get; init; }

    /// <summary>The clip that replaces every emote.</summary>
    public string? Emote { get; init; }

    /// <summary>The value of a sound in the catalogue.</summary>
    public string? EmoteSound { get; init; }

    /// <summary>The name of a <see cref="CameraShot"/>.</summary>
    public string? EmoteCamera { get; init; }

    /// <summary>The name of a <see cref="CameraShot"/>, which also holds the field of view.</summary>
    public string? IntroCameraAnimation { get; init; }

    public float Scale { get; init; } = 1;

    /// <summary>The name of an aura that is always around the character in a battle.</summary>
    public string? Aura { get; init; }

    /// <summary>Offset of the battle camera in a fight against the character, in metres.</summary>
    public Vector3 CameraOffset { get; init; }

    /// <summary>Rotation of that camera about its own axes, in degrees.</summary>
    public Vector3 CameraRotationOffset { get; init; }

    /// <summary>Rotation of a fight against the character in its arena, in degrees; null for a random angle.</summary>
    public float? TransformsRotationValue { get; init; }

    /// <summary>Names of clips that replace those of the weapon set, by the name of their state.</summary>
    public IReadOnlyDictionary<string, string> States { get; init; } = new Dictionary<string, string>();

    public Look Apply(Look look) => (Parts ?? look) with { Weapon = Weapon ?? look.Weapon };

    /// <summary>Puts the replacement clips into an animator.</summary>
    public void Install(FighterAnimator animator, MotionBook motion)
    {
        foreach (var (state, name) in Emote == null ? States : States.Append(new(EmoteState, Emote)))
            if (motion.Find(animator.Weapon.Name, name) is { } clip)
                animator.Overrides[state] = clip;
            else
                Check.That(false, $"There is no clip {name} to replace {state}");
    }
}
