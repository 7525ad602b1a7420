/*
 * Lays out a labelled view for each arena at once, then fills the views one by one. The frame loop
 * builds a single arena at a time in the background, and on completion turns it, adds two fighters
 * and gives its stage to the view at the head of the queue. Finished fights are kept and advanced
 * each frame.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>
/// All arenas side by side, framed like a fight between two fighters in starter armour; they arrive one after the other. A word from 0 to
/// 100 chooses how far each is turned within its range.
/// </summary>
[GalleryEntry("arenas")]
sealed class ArenasGallery : Component, IGalleryChoice
{
    /// <summary>
    /// The head stays queued while its arena is being built, so the finished arena and the dequeued
    /// view belong together.
    /// </summary>
    readonly Queue<(string Name, StageView View)> waiting = new();
    readonly List<FightStage> shown = [];
    Task<Arena>? next;
    float turn = .5f;

    /// <summary>
    /// Divides by 100, so "40" gives .4; without a word the middle stays. The value is read only
    /// when an arena is finished.
    /// </summary>
    public void Choose(IReadOnlyList<string> words) => turn = words is [var percent, ..] ? int.Parse(percent) / 100f : turn;

    protected override void OnWake()
    {
        Object.Add<Canvas>();
        Object.Add<Panel>().Style = "screen";
        var sheet = Object.Create("Sheet");
        var grid = sheet.Add<Grid>();
        (grid.Cell, grid.Spacing, grid.Padding) = (new(456, 330), 12, new(24, 24));
        foreach (var name in FighterStudio.Instance.Arenas.Names)
        {
            var place = sheet.Create(name);
            var view = place.Create("View").Add<StageView>();
            // Keeps the bottom 48 units clear for the label, which is 44 high.
            view.Rect.OffsetMin = new(0, 48);
            var label = place.Create("Name").Add<Label>();
            (label.Text, label.Rect.AnchorMax, label.Rect.OffsetMax) = (name, new(1, 0), new(0, 44));
            waiting.Enqueue((name, view));
        }
    }

    protected override void OnFrame()
    {
        // Handled before the next build starts, so one frame can show an arena and begin the
        // following one.
        if (next is { IsCompleted: true })
        {
            var fight = new FightStage(next.Result, FighterStudio.Instance.Effects, QualityLevel.Low);
            fight.Turn(FindAngle(next.Result.Look.Angles));
            var camera = fight.Stage.Camera;
            (camera.Position, camera.Target, camera.FieldOfView) = (new(0, .97f, 7.3f), new(0, .87f, 0), 36);
            AddFighter(fight, isLeft: true);
            AddFighter(fight, isLeft: false);
            waiting.Dequeue().View.Stage = fight.Stage;
            shown.Add(fight);
            next = null;
        }
        // Peeks instead of dequeuing, as the view is still needed when the build completes.
        if (next == null && waiting.TryPeek(out var place))
        {
            var studio = FighterStudio.Instance;
            next = World.Expect(Task.Run(() => studio.Arenas.Build(place.Name, Quality.Low)));
        }
        foreach (var fight in shown)
            fight.Advance(Clock.Delta);
    }

    /// <summary>Walks through the ranges as if they were one.</summary>
    float FindAngle(Vector2[] ranges)
    {
        // With ranges 10 to 30 and 50 to 80 and a turn of .5, the way is 25 of 50: the first range
        // uses up 20, and the other 5 lead to 55.
        var way = turn * ranges.Sum(range => range.Y - range.X);
        foreach (var range in ranges)
        {
            if (way <= range.Y - range.X)
                return range.X + way;
            way -= range.Y - range.X;
        }
        // Reached when rounding leaves a little way over, which ends at the last range's upper
        // bound, or when there are no ranges, which gives 0.
        return ranges is [.., var last] ? last.Y : 0;
    }

    void AddFighter(FightStage fight, bool isLeft)
    {
        var avatar = Object.Create("Fighter").Add<Avatar>();
        // The facing sign places the left fighter at -1.2 and the right one at 1.2, and mirrors
        // the right one through a negative X scale.
        var (side, facing) = (new SideMark(avatar), isLeft ? 1 : -1);
        fight.Stage.Effects.AddRange(new AvatarShadow(avatar), side);
        avatar.Stage = fight.Stage;
        (avatar.Placement.LocalPosition, avatar.Placement.LocalScale) = (new(-1.2f * facing, 0, 0), new(facing, 1, 1));
        // Subscribed before Wear, so the side mark cannot miss the event of the first dressing.
        avatar.Dressed += () => side.Update(isLeft, isFighting: true, seconds: 1);
        avatar.Wear(new Look { Weapon = new("sword") }.Wearing(FighterStudio.Instance.Wardrobe.Find(isLeft ? "gatehouse" : "road", 0)));
        avatar.Play("Idle");
    }
}
