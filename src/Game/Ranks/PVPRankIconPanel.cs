namespace Quenvar.Lirra.Ranks;

/// <summary>The scrollable strip of all ranks. It always comes to rest with one rank in its middle.</summary>
public sealed class PVPRankIconPanel : PointerTarget
{
    /// <summary>Canvas units from one rank to the next.</summary>
    const float Pitch = 400;

    /// <summary>A released strip moves on as far as its speed would carry it in this time.</summary>
    const float CoastSeconds = .2f;
    const float SnapSeconds = .26f, SecondsPerRank = .08f, NextRankDuration = .6f, RankUpSeconds = .9f;

    [Element] Panel litRail = null!;
    [Element] SceneObject rankIconContainer = null!;
    PVPRankIconItem[] rankItems = [];

    /// <summary>The index in the middle of the strip; fractional while the strip moves.</summary>
    float position;

    /// <summary>In ranks per second, while the strip is dragged.</summary>
    float velocity;
    int heldIndex, targetIndex;

    public event Action<PVPRank>? SelectedRankChanged;

    public PVPRank? SelectedRank { get; private set; }

    protected override bool TakesDrag => true;
    protected override bool TakesWheel => true;

    /// <param name="held">The player's rank: it glows, and is selected at first.</param>
    public void Init(PVPRank held)
    {
        rankItems = [.. GameData.Current.PvpRanks.OrderBy(rank => rank.Rank).Select((rank, index) =>
        {
            var item = World.Layouts.Build<PVPRankIconItem>(rankIconContainer);
            item.Init(rank);
            item.Clicked += () => MoveTo(index);
            return item;
        })];
        heldIndex = IndexOf(held);
        SelectRank(heldIndex);
    }

    /// <param name="arrived">Does not run if the player moves the strip before it arrives.</param>
    public void StartRankUpTransition(PVPRank reached, Action arrived)
    {
        StartRoutine(Travel(IndexOf(reached)));

        IEnumerator Travel(int index)
        {
            yield return Wait.While(() => DialogManager.IsTransitionRunning);
            yield return Wait.RealSeconds(NextRankDuration);
            heldIndex = index;
            yield return Glide(index, RankUpSeconds, Ease.InOutSine);
            arrived();
        }
    }

    int IndexOf(PVPRank rank) => Array.FindIndex(rankItems, item => item.PVPRankData.Rank == rank.Rank);

    void MoveTo(int index)
    {
        StopAllRoutines();
        targetIndex = Math.Clamp(index, 0, rankItems.Length - 1);
        StartRoutine(Glide(targetIndex, SnapSeconds + SecondsPerRank * Math.Abs(targetIndex - position), Ease.OutCubic));
    }

    IEnumerator Glide(int index, float seconds, Ease ease)
    {
        var from = position;
        yield return this.Tween(seconds, ease, done => Place(float.Lerp(from, index, done)));
        SelectRank(index);
        InterfaceSounds.Play(SoundIDs.RankSelection.Value);
    }

    void SelectRank(int index)
    {
        Place(targetIndex = index);
        if (SelectedRank == rankItems[index].PVPRankData)
            return;
        SelectedRank = rankItems[index].PVPRankData;
        SelectedRankChanged?.Invoke(SelectedRank);
    }

    void Place(float wanted)
    {
        position = Math.Clamp(wanted, 0, rankItems.Length - 1);
        foreach (var (index, item) in rankItems.Index())
        {
            var distance = index - position;
            item.Rect.Shift = new(distance * Pitch, 0);
            item.Show(Math.Abs(distance), isHeld: index == heldIndex);
        }
        // The rail is lit up to the player's rank.
        litRail.Rect.Shift = new(Math.Clamp((heldIndex - position) * Pitch, -litRail.Rect.Width / 2, litRail.Rect.Width / 2), 0);
    }

    protected override void OnDragBegan(PointerEvent pointer)
    {
        base.OnDragBegan(pointer);
        StopAllRoutines();
        velocity = 0;
    }

    protected override void OnDragged(PointerEvent pointer)
    {
        base.OnDragged(pointer);
        var moved = -pointer.Delta.X / Pitch;
        Place(position + moved);
        if (Clock.UnscaledDelta > 0)
            velocity = float.Lerp(velocity, moved / Clock.UnscaledDelta, .5f);
    }

    protected override void OnDragEnded(PointerEvent pointer)
    {
        base.OnDragEnded(pointer);
        MoveTo((int)MathF.Round(position + velocity * CoastSeconds));
    }

    protected override void OnScrolled(PointerEvent pointer)
    {
        base.OnScrolled(pointer);
        MoveTo(targetIndex - Math.Sign(pointer.Delta.Y + pointer.Delta.X));
    }

    /// <summary>The speed decays, so that the strip does not move on after a pointer that rested before its release.</summary>
    protected override void OnFrame() => velocity *= MathF.Pow(.001f, Clock.UnscaledDelta);
}

/// <summary>One rank on the strip: the nearer to the middle, the larger and brighter.</summary>
public sealed class PVPRankIconItem : Button
{
    const float SideScale = .6f, SideGrey = .45f, FarthestShown = 4;

    [Element] Image auraImage = null!;
    [Element] Panel currentRankGlow = null!;
    [Element] Image rankIcon = null!;
    [Element] Label rankName = null!;
    [Element] Label rankRequired = null!;

    public PVPRank PVPRankData { get; private set; } = null!;

    public void Init(PVPRank rank)
    {
        PVPRankData = rank;
        rankIcon.Sprite = rank.GetRankSpritePath();
        auraImage.Sprite = rank.GetIconRankAuraSpritePath();
        rankName.Text = rank.RankName.Get();
        rankRequired.Text = rank.GetMissingLevel() ?? $"{rank.PVPRatingRequire}";
    }

    /// <param name="distance">From the middle, in ranks.</param>
    public void Show(float distance, bool isHeld)
    {
        var nearness = Math.Max(0, 1 - distance);
        Visible = distance < FarthestShown;
        Interactable = distance > 0;
        Rect.Scale = new(float.Lerp(SideScale, 1, nearness));
        rankIcon.Grey = SideGrey * (1 - nearness);
        auraImage.Alpha = nearness;
        rankRequired.Alpha = 1 - nearness;
        currentRankGlow.Visible = isHeld;
    }
}
