namespace Quenvar.Lirra.Tutorial;

/// <summary>
/// The overlay. It shows one <see cref="Tutorial.Guide"/> above all dialogs and keeps the pointer and the keys from everything else.
/// Frames, arrow and note follow the targets in each frame.
/// </summary>
public sealed class TutorialPanel : Component
{
    const float FadeSeconds = .22f, PulseSeconds = .9f;
    const float FramePadding = 22, FramePulse = 5, ArrowGap = 14, ArrowSwing = 14, FrameMargin = 12;
    const float ScreenMargin = 48, NoteWidth = 720, TopNoteWidth = 1320, NoteTop = 128;
    const float NextBelowNote = -36, NextInNote = 38, NextWidth = 300;

    [Element] Panel shade = null!;
    [Element] Lift lift = null!;
    [Element] Panel blocker = null!;
    [Element] CanvasGroup marks = null!;
    [Element] SceneObject frameParent = null!;
    [Element] Panel arrow = null!;
    [Element] Panel note = null!;
    [Element] SceneObject heading = null!;
    [Element] Portrait speaker = null!;
    [Element] Label titleText = null!;
    [Element] Label messageText = null!;
    [Element] Button guideNextButton = null!;

    readonly List<Panel> frames = [];
    Button? focused;
    float appeared;

    /// <summary>The player has pressed Next, or a target that is a button.</summary>
    public event Action? Pressed;

    /// <summary>Null while the overlay is hidden.</summary>
    public Guide? Guide { get; private set; }

    /// <summary>The button that leads on; Enter presses it.</summary>
    public Button? Wanted => Guide?.HasNext == true ? guideNextButton : Guide?.Targets.OfType<Button>().FirstOrDefault();

    /// <summary>May be called in every frame; only another target or text restarts the animation.</summary>
    public void Show(Guide? guide)
    {
        if (guide != null && !guide.IsSameAs(Guide))
            Begin(guide);
        Guide = guide;
        if (guide == null)
            lift.Objects = [];
        shade.BlocksPointer = marks.Visible = guide != null;
        blocker.Visible = guide?.HasNext == true;

        if (focused != null && World.Input.Focused == focused && focused != Wanted)
            World.Input.Focused = null;
        if ((focused = Wanted) != null)
            World.Input.Focused = focused;
    }

    protected override void OnWake()
    {
        WhileAlive<Action<Button, bool>>(OnClicked, on => World.Input.ButtonClicked += on, off => World.Input.ButtonClicked -= off);
        shade.Alpha = 0;
        Show(null);
    }

    void OnClicked(Button button, bool isAccepted)
    {
        if (isAccepted && button == Wanted)
            Pressed?.Invoke();
    }

    void Begin(Guide guide)
    {
        var (title, message) = guide.Note;
        appeared = 0;
        var isOnTop = guide.NotePlace == NotePlace.Top;
        note.Rect.Width = isOnTop ? TopNoteWidth : NoteWidth;
        var frameCount = guide.SharesFrame ? 1 : guide.Targets.Length;
        while (frames.Count < frameCount)
            frames.Add(World.Layouts.Build("TutorialFrame", frameParent).Get<Panel>()!);
        foreach (var (index, frame) in frames.Index())
            frame.Visible = index < frameCount;
        // An arrow at a control asks for a press.
        arrow.Visible = guide.Targets.Length > 0 && !(guide.HasNext && guide.Targets.Any(target => target is PointerTarget));
        note.Visible = message != "";
        heading.SetActive(title != "");
        speaker.Visible = guide.Speaker != null;
        if (guide.Speaker != null)
            speaker.Show(Person.LookOf(guide.Speaker));
        guideNextButton.Visible = guide.HasNext;
        titleText.Text = title == "" ? "" : title.Get();
        messageText.Text = message == "" ? "" : StoryData.ParseBlocks(message.Get())[0].Pages[guide.Page].Trim();
        // A note on top of a fight stays flat, above the fighters' heads: its button stands beside the text.
        guideNextButton.Rect.Position = guideNextButton.Rect.Position with { Y = isOnTop ? NextInNote : NextBelowNote };
        note.Get<Column>()!.Padding = note.Get<Column>()!.Padding with
        {
            Bottom = guide.HasNext && !isOnTop ? 68 : 32, Right = guide.HasNext && isOnTop ? NextWidth : 36,
        };
    }

    protected override void OnLateFrame()
    {
        var step = Clock.UnscaledDelta / FadeSeconds;
        shade.Alpha += Math.Clamp((Guide?.Shade ?? 0) - shade.Alpha, -step, step);
        if (Guide is not { } guide)
            return;
        marks.Alpha = appeared = Math.Min(1, appeared + step);
        note.Rect.Scale = new(float.Lerp(.92f, 1, Ease.OutBack.At(appeared)));

        List<SceneObject> targets = [.. guide.Targets.Where(target => target.IsAlive).Select(target => target.Object)];
        Arrange(guide, targets);
        if (guide.KeyHint is { IsAlive: true } hint)
            targets.Add(hint.Object);
        // The answer to a refused back key must be readable too.
        if (DialogManager.Instance.GetTopDialog() is LirraDialog { Warning: { } warning })
            targets.Add(warning.Object);
        lift.Objects = [.. targets];
    }

    void Arrange(Guide guide, List<SceneObject> targets)
    {
        var screen = World.Screen.Size;
        var noteCenter = targets.Count > 0 ? PointAt(targets, guide) : screen / 2;
        if (guide.NotePlace != NotePlace.Beside)
            noteCenter = new(screen.X / 2, guide.NotePlace == NotePlace.Top ? screen.Y - NoteTop - note.Rect.Height / 2 : 0);
        var inset = NoteReach + new Vector2(ScreenMargin);
        note.Rect.Position = Vector2.Clamp(noteCenter, inset, screen - inset);
    }

    /// <summary>Puts a frame around each target and the arrow beside them. Returns the note's centre, beyond the arrow.</summary>
    Vector2 PointAt(List<SceneObject> targets, Guide guide)
    {
        var pulse = .5f - .5f * MathF.Cos((float)(Clock.UnscaledTime / PulseSeconds % 1) * MathF.Tau);
        var all = GetBounds(targets);
        // The frames close in on their targets, which draws the eye there.
        SetFrames(guide.SharesFrame ? [all] : [.. targets.Select(target => GetBounds([target])).OrderBy(box => box.Min.X)],
            new(FramePadding + FramePulse * pulse + 60 * (1 - Ease.OutCubic.At(appeared))));

        var center = (all.Min + all.Max) / 2;
        var half = (all.Max - all.Min) / 2 + new Vector2(FramePadding);
        var side = guide.Side ?? ChooseSide(center, half, guide.NotePlace == NotePlace.Beside);
        var arrowStart = center + side * (half + new Vector2(ArrowGap));
        arrow.Rect.Position = arrowStart + side * (arrow.Rect.Width / 2 + ArrowSwing * pulse);
        arrow.Rect.Rotation = float.RadiansToDegrees(MathF.Atan2(side.Y, side.X));

        var noteStart = arrowStart + side * (arrow.Visible ? arrow.Rect.Width + 2 * ArrowSwing : ArrowSwing);
        var room = (side.X > 0 ? World.Screen.Size.X - noteStart.X : noteStart.X) - ScreenMargin;
        if (guide.Side is { X: not 0 })
            note.Rect.Width = Math.Clamp(room, NoteWidth / 2, NoteWidth);
        return noteStart + side * NoteReach;
    }

    static (Vector2 Min, Vector2 Max) GetBounds(IEnumerable<SceneObject> targets)
    {
        var corners = targets.SelectMany(target => target.Rect.Corners).ToArray();
        return (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
    }

    /// <summary>Frames boxes from left to right. Neighbours meet halfway, and the edges of the screen cut frames off.</summary>
    void SetFrames((Vector2 Min, Vector2 Max)[] boxes, Vector2 reach)
    {
        var (first, last) = (new Vector2(FrameMargin), World.Screen.Size - new Vector2(FrameMargin));
        foreach (var (index, (min, max)) in boxes.Index())
        {
            var (from, to) = (Vector2.Max(min - reach, first), Vector2.Min(max + reach, last));
            if (index > 0)
                from.X = Math.Max(from.X, (boxes[index - 1].Max.X + min.X) / 2);
            if (index + 1 < boxes.Length)
                to.X = Math.Min(to.X, (max.X + boxes[index + 1].Min.X) / 2);
            frames[index].Rect.Size = to - from;
            frames[index].Rect.Position = (from + to) / 2;
        }
    }

    /// <summary>From the note's centre to its edges, with the Next button that hangs below it.</summary>
    Vector2 NoteReach => note.Rect.Size / 2 + new Vector2(0, guideNextButton.Visible ? guideNextButton.Rect.Height / 2 : 0);

    /// <summary>The side of the targets on which arrow and note stand: towards the middle, and where both have room.</summary>
    Vector2 ChooseSide(Vector2 center, Vector2 half, bool isNoteBeside)
    {
        var middle = World.Screen.Size / 2;
        var offset = center - middle;
        Vector2 across = new(offset.X > 0 ? -1 : 1, 0), upright = new(0, offset.Y > 0 ? -1 : 1);
        var needed = new Vector2(arrow.Rect.Width + ScreenMargin) + (note.Visible && isNoteBeside ? 2 * NoteReach : default);
        var spare = middle + Vector2.Abs(offset) - half - needed;
        var prefersAcross = isNoteBeside && Math.Abs(offset.X) / middle.X > Math.Abs(offset.Y) / middle.Y;
        return (spare.X >= 0 && spare.Y >= 0 ? prefersAcross : spare.X > spare.Y) ? across : upright;
    }
}
