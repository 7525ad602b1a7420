/*
 * Lays out effects in a grid and plays them over and over, or runs them to a given second and
 * stops there. Choose reads the words, builds the stage and advances the effects once or more;
 * afterwards OnFrame goes on advancing unless a moment was given. Both go through Advance, which
 * also restarts the effects.
 */
using System.Globalization;

namespace Quenvar.Lirra.Showcase;

/// <summary>Effects side by side, restarted again and again. Words: the name of one, and the second at which to stand still.</summary>
[GalleryEntry("effects")]
sealed class EffectsGallery : Component, IGalleryChoice
{
    const float RestartInterval = 1.4f, CellWidth = 2.4f, CellHeight = 2.3f, Step = 1 / 60f;
    const int Columns = 6;

    readonly List<LiveEffect> kept = [];
    StageEffects effects = null!;
    string[] names = [];
    float left;
    bool isStill;

    public void Choose(IReadOnlyList<string> words)
    {
        // The last word counts as the moment if it is a number: "star burst 0.5" gives the name
        // "star burst" and half a second. Otherwise the moment is 0 and all words form the name.
        isStill = float.TryParse(words.LastOrDefault(), CultureInfo.InvariantCulture, out var moment);
        var name = string.Join(' ', isStill ? words.SkipLast(1) : words);
        var book = FighterStudio.Instance.Effects;
        names = name.Length > 0 ? [name] : [.. book.Names];
        var stage = World.Stage = new() { Background = new(0x3E, 0x4A, 0x64) };
        effects = new(stage, book);
        // The place of the last effect tells how deep the grid is. The camera aims half as deep,
        // plus 1 because effects are raised by one unit: with 13 names the last row is at -4.6 and
        // the aim at -1.3.
        var middle = Place(names.Length - 1) with { X = names.Length == 1 ? 0 : (Columns - 1) * CellWidth / 2 };
        middle.Y = middle.Y / 2 + 1;
        var offset = new Vector3(0, .4f, names.Length == 1 ? 7.5f : 17);
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (middle + offset, middle, 34);
        // Small fixed steps make a still picture the same each time. The loop runs at least once,
        // so the effects are there from the start.
        for (var time = 0f; time <= moment; time += Step)
            Advance(Step);
    }

    protected override void OnFrame()
    {
        if (!isStill)
            Advance(Clock.Delta);
    }

    void Advance(float seconds)
    {
        // The countdown begins at 0, so the first call already starts the effects.
        if ((left -= seconds) <= 0)
        {
            left = RestartInterval;
            foreach (var effect in kept)
                effect.End();
            kept.Clear();
            foreach (var (number, name) in names.Index())
                if (effects.Keep(name, Place(number) + Vector3.UnitY) is { } effect)
                    kept.Add(effect);
        }
        effects.Advance(seconds);
    }

    static Vector3 Place(int number) => new(number % Columns * CellWidth, -(number / Columns) * CellHeight, 0);
}
