namespace Quenvar.Lirra.Campaign;

/// <summary>
/// The map of one episode: a flat sheet under a camera of x, y and zoom. Land and roads are scaled with the zoom; nodes are only
/// moved, so that their texts stay readable.
/// </summary>
public sealed class ChapterMapRenderer : PointerTarget
{
    public const float MinZoom = .45f, MaxZoom = 1.6f, Border = 1000;
    const float MapSize = 2048, WheelStep = 1.15f;

    /// <summary>At this zoom every chapter of an episode has room between the header and the lower edge.</summary>
    const float FocusZoom = .57f;

    /// <summary>From the camera's point up to a node just below the header, or down to one just above the buttons.</summary>
    const float FreeHeight = 240;

    /// <summary>From a node to the side of the view.</summary>
    const float NodeMargin = 110;

    /// <summary>The nodes shrink below this zoom, down to the smallest scale.</summary>
    const float FullSizeZoom = .8f, MinNodeScale = .78f;

    /// <summary>The glide measures a change of zoom by 1 like this many map units.</summary>
    const float ZoomDistance = 500;

    [Element] SceneObject sheet = null!;
    [Element] Image mapImage = null!;
    [Element] SceneObject towns = null!;
    [Element] SceneObject roads = null!;
    [Element] SceneObject nodeLayer = null!;
    [Element] SceneObject blockPanel = null!;
    readonly List<ChapterNodeButton> nodes = [];
    ChapterNodeButton? avatarNode, nextNode;
    Routine? glide;

    /// <summary>A chapter that may be opened was clicked.</summary>
    public event Action<ChapterNodeData>? ChapterClicked;

    [Element] public SceneObject AvatarIcon { get; private set; } = null!;
    [Element] public SceneObject NextChapterArrow { get; private set; } = null!;

    /// <summary>X and y in map units from the middle of the map, and the zoom.</summary>
    public Vector3 Camera { get; private set; } = new(0, 0, MinZoom);

    /// <summary>The camera glides; gestures are ignored.</summary>
    public bool IsBlockInput => glide != null;

    protected override bool TakesDrag => true;
    protected override bool TakesWheel => true;

    bool CanMove => !IsBlockInput && !blockPanel.ActiveSelf && Object.GetInParents<IClickGate>() is not { AcceptsClicks: false };

    /// <summary>Lays out an episode. The nodes of an episode that already shows are kept and refreshed.</summary>
    public void SetupChapterNodes(EpisodeNodeData episode)
    {
        if (nodes.FirstOrDefault()?.Chapter.EpisodeNode != episode)
            CreateNodes(episode);
        foreach (var drawn in towns.Children.Concat(roads.Children).ToArray())
            drawn.Destroy();
        foreach (var node in nodes)
        {
            node.RefreshUI();
            if (node.Chapter.IsCompleted(CurrentPlayer.Data))
                DrawTown(node.Chapter);
            foreach (var next in node.Chapter.Nexts)
                DrawRoad(node.Chapter, next);
        }
        var campaign = CurrentPlayer.CampaignManager;
        var avatar = campaign.GetAvatarIconPositionID();
        var current = campaign.GetCurrentChapterNode();
        avatarNode = nodes.Find(node => node.Chapter.ChapterID == avatar);
        nextNode = nodes.Find(node => node.Chapter == current);
        Arrange();
    }

    /// <param name="number">From 1: the main line first, then the branches.</param>
    public ChapterNodeButton GetChapterNode(int number) => nodes[Math.Min(number, nodes.Count) - 1];

    /// <summary>The avatar icon and the arrow, as far as they stand on this node.</summary>
    public IEnumerable<Component> GetMarks(ChapterNodeButton node)
    {
        if (avatarNode == node)
            yield return AvatarIcon.Get<Panel>()!;
        if (nextNode == node)
            yield return NextChapterArrow.Get<CanvasGroup>()!;
    }

    public ChapterNodeButton? GetNodeAt(Vector2 screenPoint) => nodes.Find(node => node.Rect.Contains(screenPoint));

    /// <summary>Puts both the avatar icon and the arrow on a node.</summary>
    public void SetAvatarIconToChapter(int number)
    {
        avatarNode = nextNode = GetChapterNode(number);
        Arrange();
    }

    /// <summary>Covers all but the first node, and stops panning and zooming.</summary>
    public void ShowTutorialHighlightFirstNode()
    {
        blockPanel.SetActive(true);
        foreach (var lifted in new[] { blockPanel, GetChapterNode(1).Object, AvatarIcon, NextChapterArrow })
            lifted.SetLast();
    }

    /// <param name="coveredWidth">How much of the view's right side another dialog covers.</param>
    public void MoveCameraToChapterID(string chapterID, float coveredWidth = 0) => GlideTo(FocusOf(chapterID, coveredWidth));

    public void ForceCameraToChapterID(string chapterID)
    {
        StopGlide();
        MoveCamera(FocusOf(chapterID));
    }

    /// <summary>Shows an episode's road with bare towns, for a film that comes closer to it.</summary>
    /// <param name="share">0 at the beginning of the film's shot, 1 at its end.</param>
    public void ShowRoad(EpisodeNodeData episode, float share)
    {
        if (nodes.Count == 0)
        {
            SetupChapterNodes(episode);
            avatarNode = nextNode = null;
            foreach (var detail in nodes.SelectMany(node => node.Object.Children))
                detail.SetActive(false);
        }
        var (lowerLeft, upperRight) = CornersOf(episode);
        MoveCamera(new((lowerLeft + upperRight) / 2, float.Lerp(MinZoom, FocusZoom, share)));
    }

    public void ZoomOut() => GlideTo(new(0, 0, MinZoom));

    /// <summary>Where a point of the map, in map units from its middle, is on the screen.</summary>
    public Vector2 CameraToScreenPoint(Vector2 point) => Vector2.Transform(point, sheet.Rect.ToScreen);
    public Vector2 ScreenToCameraPoint(Vector2 screenPoint) => sheet.Rect.FromScreen(screenPoint);

    public static Vector2 MapPositionToLocalPosition(ChapterNodeData chapter) =>
        new Vector2(chapter.Data.StageLocation[0], chapter.Data.StageLocation[1]) - new Vector2(MapSize / 2);

    /// <summary>On the chapter, as far as all others of its episode stay in view.</summary>
    Vector3 FocusOf(string chapterID, float coveredWidth = 0)
    {
        var chapter = CurrentPlayer.CampaignManager.GetChapterNodeByID(chapterID)!;
        var (lowerLeft, upperRight) = CornersOf(chapter.EpisodeNode);
        var free = new Vector2((Rect.Width - coveredWidth) / 2 - NodeMargin, FreeHeight) / FocusZoom;
        var point = Vector2.Clamp(MapPositionToLocalPosition(chapter), upperRight - free, lowerLeft + free);
        return new(point.X + coveredWidth / 2 / FocusZoom, point.Y, FocusZoom);
    }

    static (Vector2 LowerLeft, Vector2 UpperRight) CornersOf(EpisodeNodeData episode)
    {
        var places = episode.AllChapters.Select(MapPositionToLocalPosition).ToArray();
        return (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
    }

    void CreateNodes(EpisodeNodeData episode)
    {
        nodes.ForEach(node => node.Object.Destroy());
        nodes.Clear();
        foreach (var chapter in episode.AllChapters)
        {
            var node = World.Layouts.Build<ChapterNodeButton>(nodeLayer);
            node.SetNode(chapter);
            node.Opened += () => ChapterClicked?.Invoke(chapter);
            nodes.Add(node);
        }
        AvatarIcon.SetLast();
        NextChapterArrow.SetLast();
        foreach (var land in sheet.GetAllInChildren<Image>(includeInactive: true))
            land.Sprite = episode.Data.GetMapSpritePath();
    }

    /// <summary>The light around a chapter that is won. All other land lies in dusk.</summary>
    void DrawTown(ChapterNodeData chapter)
    {
        var town = towns.Create("Town").Add<Panel>();
        town.Style = "townLit";
        town.BlocksPointer = false;
        town.Rect.Size = new(town.PreferredWidth, town.PreferredHeight(0));
        town.Rect.Position = MapPositionToLocalPosition(chapter);
    }

    void DrawRoad(ChapterNodeData from, ChapterNodeData to)
    {
        var road = roads.Create("Road").Add<Panel>();
        road.Style = from.IsCompleted(CurrentPlayer.Data) ? "roadLit" : "road";
        road.BlocksPointer = false;
        var line = road.Object.Add<UILine>();
        line.LineWidth = road.PreferredHeight(0);
        line.Setup(CameraToScreenPoint(MapPositionToLocalPosition(from)), CameraToScreenPoint(MapPositionToLocalPosition(to)));
    }

    protected override void OnDragged(PointerEvent pointer)
    {
        if (CanMove)
            MoveCamera(Camera - new Vector3(pointer.Delta / Camera.Z, 0));
    }

    /// <summary>The point under the pointer stays where it is.</summary>
    protected override void OnScrolled(PointerEvent pointer)
    {
        if (!CanMove)
            return;
        var zoom = Math.Clamp(Camera.Z * MathF.Pow(WheelStep, pointer.Delta.Y), MinZoom, MaxZoom);
        var focus = ScreenToCameraPoint(pointer.Position);
        MoveCamera(new(focus + (Camera.AsVector2() - focus) * Camera.Z / zoom, zoom));
    }

    protected override void OnFrame()
    {
        // The window may have changed its shape.
        if (Limit(Camera) != Camera)
            MoveCamera(Camera);
        NextChapterArrow.Children[0].Rect.Shift = new(0, 8 + 8 * MathF.Sin((float)Clock.UnscaledTime * 4));
    }

    /// <summary>A hidden map's routine does not go on.</summary>
    protected override void OnDisable() => StopGlide();

    void GlideTo(Vector3 target)
    {
        StopGlide();
        if (!IsActive)
        {
            MoveCamera(target);
            return;
        }
        glide = StartRoutine(Glide(target));
    }

    IEnumerator Glide(Vector3 target)
    {
        var share = 0f;
        do
        {
            share = Math.Min(1, share + Clock.UnscaledDelta / 2);
            MoveCamera(Vector3.Lerp(Camera, Limit(target), share));
            yield return null;
        }
        while (((Limit(target) - Camera) * new Vector3(1, 1, ZoomDistance)).Length() > 1);
        MoveCamera(target);
        StopGlide();
    }

    void StopGlide()
    {
        glide?.Stop();
        glide = null;
    }

    /// <summary>Within the borders, and never so far up or down that the land ends in view.</summary>
    Vector3 Limit(Vector3 camera)
    {
        var landHeight = mapImage.Rect.Height * mapImage.Rect.Scale.Y;
        var reach = Math.Clamp(landHeight / 2 - (Rect.Height / 2 + Math.Abs(sheet.Rect.Position.Y)) / camera.Z, 0, Border);
        return new(Math.Clamp(camera.X, -Border, Border), Math.Clamp(camera.Y, -reach, reach), camera.Z);
    }

    void MoveCamera(Vector3 camera)
    {
        Camera = Limit(camera);
        Arrange();
    }

    void Arrange()
    {
        sheet.Rect.Scale = new(Camera.Z);
        sheet.Rect.Shift = -Camera.AsVector2() * Camera.Z;
        foreach (var node in nodes)
            Place(node.Object, node, default);
        AvatarIcon.SetActive(avatarNode != null);
        NextChapterArrow.SetActive(nextNode != null);
        if (avatarNode != null)
            Place(AvatarIcon, avatarNode, avatarNode.Rect.Size * new Vector2(-.62f, -.15f));
        if (nextNode != null)
            Place(NextChapterArrow, nextNode, new(0, nextNode.Rect.Height / 2));
    }

    /// <summary>What the tutorial has lifted out of the map stays where it is.</summary>
    void Place(SceneObject item, ChapterNodeButton node, Vector2 offset)
    {
        if (item.Parent != nodeLayer)
            return;
        var scale = float.Lerp(MinNodeScale, 1, Math.Min(1, (Camera.Z - MinZoom) / (FullSizeZoom - MinZoom)));
        item.Rect.Scale = new(scale);
        item.Rect.Shift = sheet.Rect.Position + sheet.Rect.Shift + MapPositionToLocalPosition(node.Chapter) * Camera.Z + offset * scale;
    }
}
