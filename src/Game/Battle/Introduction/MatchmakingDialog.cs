using Quenvar.Forge;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the search for an opponent: the player's fighter on one side, an unknown outline on the other.</summary>
public sealed class MatchmakingDialog : LirraDialog
{
    // The speeds of the rings, in degrees per second.
    const float OuterSpeed = 14, FireSpeed = -95, WoadSpeed = 60;

    [Element] FighterView playerView = null!;
    [Element] FighterView rivalView = null!;
    [Element] ConnectionQualityIcon connectionQualityIcon = null!;
    [Element] Button cancelButton = null!;
    [Element] SceneObject marks = null!;
    [Element] ProgressRing fireArc = null!;
    [Element] ProgressRing woadArc = null!;

    /// <summary>Raised when the player wants to cancel. The listener decides whether that is still possible.</summary>
    public event Action? CancelRequested;

    /// <summary>Off as soon as an opponent is found.</summary>
    public bool CanCancel { set => cancelButton.Interactable = value; }

    protected override void OnWake()
    {
        base.OnWake();
        var outline = new Engine.Material("outline");
        outline.Set("glow", new Vector4(.82f, .2f, .3f, 1));
        rivalView.Get<StageView>()!.Material = outline;
        cancelButton.Clicked += () => CancelRequested?.Invoke();
    }

    /// <param name="rival">Only his outline shows.</param>
    public void Init(Look player, Look rival, ConnectionQuality quality)
    {
        playerView.Show(player, AnimationState.Idle);
        rivalView.Show(rival, AnimationState.Idle);
        connectionQualityIcon.Show(quality);
    }

    /// <summary>Shows the quality of the player's connection.</summary>
    public void ShowConnection(ConnectionQualityManager quality)
    {
        connectionQualityIcon.Show(quality.GetAverageConnectionQuality());
        WhileAlive<Action<ConnectionQuality>>(connectionQualityIcon.Show,
            on => quality.LocalPlayerConnectionQualityChanged += on, off => quality.LocalPlayerConnectionQualityChanged -= off);
    }

    protected override void OnActive() => InterfaceSounds.Play("TimeDeviceRotating");
    protected override void OnInactive()
    {
        base.OnInactive();
        InterfaceSounds.Stop("TimeDeviceRotating");
    }

    protected override void OnFrame()
    {
        marks.Rect.Rotation = -(float)(Clock.UnscaledTime * OuterSpeed % 360);
        fireArc.Rect.Rotation = (float)(Clock.UnscaledTime * FireSpeed % 360);
        woadArc.Rect.Rotation = (float)(Clock.UnscaledTime * WoadSpeed % 360);
    }

    public override void OnBackButton() => CancelRequested?.Invoke();
}
