/*
 * Builds a toggle for each preset and reports the chosen one through SkinPresetChange. Init
 * replaces earlier toggles and raises the event once itself, so a listener must subscribe before
 * that call to receive the starting preset; later clicks raise it through Choose.
 */
namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The toggles for the preview presets of an offer: weapon icons when each preset has a weapon of another type, else numbers.
/// A single preset shows no toggle.
/// </summary>
public sealed class SkinPreviewPresetPanel : Component
{
    readonly List<Toggle> presetToggles = [];

    public event Action<SkinPreviewPreset>? SkinPresetChange;

    public int CurrentIndex { get; private set; }

    /// <summary>Raises <see cref="SkinPresetChange"/> for the starting preset.</summary>
    public void Init(IReadOnlyList<SkinPreviewPreset> presets, int startIndex = 0)
    {
        // An empty list leaves the present toggles and index as they are and raises no event.
        if (!Check.That(presets.Count > 0, "Skin preset should not be null or empty"))
            return;
        var isValid = Check.That(startIndex >= 0 && startIndex < presets.Count, $"Incorrect initialize index: {startIndex}");
        CurrentIndex = isValid ? startIndex : 0;
        presetToggles.ForEach(toggle => toggle.Object.Destroy());
        presetToggles.Clear();

        // Presets without a weapon and repeated types drop out, so the counts match only when
        // weapons[index] belongs to presets[index]: types A, A, B give two for three presets,
        // hence numbers.
        WeaponType[] weapons =
            [.. presets.Select(preset => preset.GetPresetWeapon(GameData.Current)?.WeaponType).OfType<WeaponType>().Distinct()];
        var areWeaponsDistinct = weapons.Length == presets.Count;
        foreach (var (index, preset) in presets.Index())
        {
            var toggle = World.Layouts.Build("SkinPresetToggle", Object).Get<Toggle>()!;
            toggle.Object.Name = $"preset{index}";
            toggle.Symbol = areWeaponsDistinct ? weapons[index].Symbol : "";
            toggle.Text = areWeaponsDistinct ? preset.PresetName.Get() : $"{index + 1}  {preset.PresetName.Get()}";
            toggle.Visible = presets.Count > 1;
            toggle.SetWithoutReport(index == CurrentIndex);
            toggle.Clicked += () => Choose(index, preset);
            presetToggles.Add(toggle);
        }
        SkinPresetChange?.Invoke(presets[CurrentIndex]);
    }

    void Choose(int index, SkinPreviewPreset preset)
    {
        if (index == CurrentIndex)
            return;
        InterfaceSounds.Play("SwitchPreset");
        // Set before the event, so that listeners read the new index.
        CurrentIndex = index;
        SkinPresetChange?.Invoke(preset);
    }
}
