using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Four bars: the more of them, the better the connection.</summary>
public sealed class ConnectionQualityIcon : Component
{
    static readonly Dictionary<ConnectionQuality, (int Bars, string Color)> looks = new()
    {
        [ConnectionQuality.Good] = (4, "success"), [ConnectionQuality.QuiteWeak] = (3, "warning"),
        [ConnectionQuality.Weak] = (1, "error"), [ConnectionQuality.Disconnect] = (0, "error"),
    };

    /// <summary>A fight without a network has no quality, and no icon.</summary>
    public void Show(ConnectionQuality quality)
    {
        Visible = looks.TryGetValue(quality, out var look);
        if (!Visible)
            return;
        var color = World.Screen.Painter.FindColor(look.Color) ?? Color.White;
        foreach (var (i, bar) in Object.Children.Select(child => child.Get<Panel>()!).Index())
            bar.Tint = i < look.Bars ? color : new(90, 84, 104);
    }
}
