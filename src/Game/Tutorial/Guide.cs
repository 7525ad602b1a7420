namespace Quenvar.Lirra.Tutorial;

/// <summary>Where a note stands: beside the arrow, or where it would hide something, at an edge of the screen.</summary>
public enum NotePlace { Beside, Top, Bottom }

/// <summary>What the overlay shows at one moment: controls above the shade, a frame around each and an arrow, and a note.</summary>
/// <param name="Targets">The only controls that take input meanwhile; none for a note by itself.</param>
public sealed record Guide(params Component[] Targets)
{
    /// <summary>Text keys. Without a message there is no note.</summary>
    public (string Title, string Message) Note { get; init; } = ("", "");

    /// <summary>Shows his face beside the title.</summary>
    public NPC? Speaker { get; private init; }

    /// <summary>The page of a story that the note shows, from 0.</summary>
    public int Page { get; init; }

    /// <summary>The targets are parts of one control, or of none: one frame surrounds them.</summary>
    public bool SharesFrame { get; init; }

    /// <summary>Names the key of the target, and is lifted above the shade with it.</summary>
    public Component? KeyHint { get; init; }

    /// <summary>The player continues with the note's Next button, and the targets take no input.</summary>
    public bool HasNext { get; init; }

    /// <summary>The target leaves its dialog, so the back key may do the same.</summary>
    public bool AllowBackButton { get; init; }

    /// <summary>How much of the full shade covers the screen, 0 to 1.</summary>
    public float Shade { get; init; } = 1;

    /// <summary>The side of the target on which arrow and note stand; null chooses the one with room.</summary>
    public Vector2? Side { get; init; }

    public NotePlace NotePlace { get; init; }

    /// <summary>Shows nothing, and lets no input through.</summary>
    public static Guide Hold { get; } = new() { Shade = 0 };

    /// <summary>Null while the button is missing, hidden or disabled, so that the player never has to press what he cannot.</summary>
    public static Guide? To(Button? button, Vector2? side = null) =>
        button is { IsAlive: true, IsInteractable: true } ? new(button) { Side = side } : null;

    /// <inheritdoc cref="To(Button?, Vector2?)"/>
    public static Guide? To(Button? button, string title, string message) =>
        To(button) is { } guide ? guide with { Note = (title, message) } : null;

    /// <summary>Adds a page of a story as the note, under the name of its speaker.</summary>
    public Guide Saying(string story, int page = 0)
    {
        var speaker = StoryData.ParseBlocks(story.Get())[0].Left!;
        return this with { Note = (speaker.NameLocalizationKey, story), Speaker = speaker, Page = page };
    }

    internal bool IsSameAs(Guide? other) =>
        other != null && (other.Note, other.Page) == (Note, Page) && other.Targets.SequenceEqual(Targets);
}
