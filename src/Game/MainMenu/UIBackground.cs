namespace Quenvar.Lirra.MainMenu;

/// <summary>The backdrop of full-screen dialogs: the player's background, dimmed and scaled to cover the window.</summary>
public sealed class UIBackground : Component
{
    /// <summary>The aspect ratio of the background pictures.</summary>
    static readonly Vector2 shape = new(16, 9);

    [Element] Image picture = null!;

    protected override void OnWake()
    {
        WhileAlive(Fill, on => World.Screen.Resized += on, off => World.Screen.Resized -= off);
        Fill();
        if (!CurrentPlayer.Exists)
            return;
        Follow(Show, CurrentPlayer.Data.CosmeticDataChanged);
        Show();
    }

    void Show() => picture.Sprite = CurrentPlayer.Data.GetMenuBackground()?.GetGeneralImagePath() ?? "";

    void Fill()
    {
        var size = World.Screen.Size;
        picture.Rect.Size = shape * Math.Max(size.X / shape.X, size.Y / shape.Y);
    }
}
