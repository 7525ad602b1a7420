using Quenvar.Build;

namespace Quenvar.Lirra.DebugUI;

/// <summary>The strip with the versions and the player's id. A click on the id copies it.</summary>
public sealed class DebugInfoBottomPanel : Component
{
    [Element] Label versionText = null!;
    [Element] Button playerIDButton = null!;
    (string? PlayerID, string DataVersion, int TextVersion)? shown;

    protected override void OnWake() => playerIDButton.Clicked += () => World.Platform.Clipboard = shown?.PlayerID ?? "";

    protected override void OnFrame()
    {
        var authentication = GameAuthentication.Instance;
        var now = (PlayerID: authentication.PlayerData?.User.PlayerId, authentication.GameDataService.DataVersion,
            TextVersion: LocalizationManager.Instance.CacheVersion);
        if (now == shown)
            return;
        shown = now;
        playerIDButton.Text = now.PlayerID == null ? "" : $"ID {now.PlayerID}";
        playerIDButton.Visible = now.PlayerID != null;
        versionText.Text = $"Version {BuildInfo.GetBuildNumber()}" + (now.DataVersion == "" ? "" : $"-{now.DataVersion}.{now.TextVersion}");
    }
}

/// <summary>Shows the frames of the last second in the label of its object, and lifts the limit on them until the game sets one.</summary>
public sealed class FPSDisplay : Component
{
    float sumTime;
    int frames;

    public int TargetFPS { get; set; } = 300;

    protected override void OnWake() => World.TargetFrameRate = TargetFPS;

    protected override void OnFrame()
    {
        frames++;
        sumTime += Clock.UnscaledDelta;
        if (sumTime < 1)
            return;
        Get<Label>()!.Text = $"FPS : {frames / sumTime:0.00}";
        frames = 0;
        sumTime = 0;
    }
}

/// <summary>A button that can be dragged, and then sticks to the nearest edge of the screen. Its anchor is the centre.</summary>
public class QVLoggerUIDragLimit : Button
{
    bool isDragged;

    public QVLoggerUIDragLimit()
    {
        AllowRepeats = true;
        // The end of a drag is also a click.
        Validation = () => !isDragged;
        Dragged += pointer => (isDragged, Rect.Position) = (true, Rect.Position + pointer.Delta);
        DragEnded += _ =>
        {
            isDragged = false;
            Snap();
        };
    }

    /// <summary>Returns the position at the edge for a button dropped at a position, both measured from the centre of the screen.</summary>
    public static Vector2 GetEdgePosition(Vector2 position, Vector2 screen, Vector2 button)
    {
        var nearness = Vector2.Abs(position) / screen;
        var limit = (screen - button) / 2;
        var kept = Vector2.Clamp(position, -limit, limit);
        return nearness.X > nearness.Y
            ? kept with { X = position.X < 0 ? -limit.X : limit.X } : kept with { Y = position.Y < 0 ? -limit.Y : limit.Y };
    }

    protected override void OnStart()
    {
        WhileAlive<Action>(Snap, on => World.Screen.Resized += on, off => World.Screen.Resized -= off);
        Snap();
    }

    void Snap() => Rect.Position = GetEdgePosition(Rect.Position, World.Screen.Size, Rect.Size);
}

/// <summary>Reports a double tap.</summary>
public sealed class DebugButton : QVLoggerUIDragLimit
{
    const double TapTimeoutMax = .5;

    double lastTap = double.NegativeInfinity;

    public event Action? Tapped;

    protected override void Operate()
    {
        var isSecond = Clock.UnscaledTime - lastTap <= TapTimeoutMax;
        lastTap = isSecond ? double.NegativeInfinity : Clock.UnscaledTime;
        if (isSecond)
            Tapped?.Invoke();
    }
}
