using Quenvar.Forge;
using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.Appearance;

/// <summary>Shows fighters within the interface, on a stage of their own. A drag turns the first of them.</summary>
public class AvatarRenderer : PointerTarget
{
    const float DegreesPerUnit = 0.25f;

    readonly Dictionary<string, Avatar> avatars = [];

    /// <summary>The fighter was clicked, not turned.</summary>
    public event Action? AvatarClicked;

    public Stage Stage { get; } = new();
    public StageView View { get; private set; } = null!;
    public bool CanTurn { get; set; } = true;

    /// <summary>The initial yaw of a fighter, in degrees.</summary>
    public float Facing { get; set; } = -35;

    /// <summary>The height of the camera's target, and the camera's distance.</summary>
    public Vector2 Framing { get; set; } = new(1.02f, 5.2f);

    /// <summary>The avatar of a renderer that shows only one.</summary>
    public Avatar Avatar => GetAvatar("");

    protected override bool TakesPress => AvatarClicked != null || CanTurn;
    protected override bool TakesDrag => CanTurn;

    /// <summary>A fighter by a name of the caller's choice, made on first use.</summary>
    public Avatar GetAvatar(string id)
    {
        if (avatars.TryGetValue(id, out var avatar))
            return avatar;
        avatars[id] = avatar = Object.Create($"Avatar {id}".TrimEnd()).Add<Avatar>();
        avatar.Stage = Stage;
        avatar.IsCloseUp = true;
        avatar.Placement.LocalEuler = new(0, Facing, 0);
        avatar.Face.StartIdle();
        Stage.Effects.Add(new AvatarShadow(avatar));
        return avatar;
    }

    /// <summary>Shows a look on the only fighter.</summary>
    public void Show(Look look) => Avatar.Wear(look);

    protected override void OnWake()
    {
        View = Object.GetOrAdd<StageView>();
        View.Stage = Stage;
        Stage.Camera.Position = new(0, Framing.X + 0.15f, Framing.Y);
        Stage.Camera.Target = new(0, Framing.X, 0);
    }

    protected override void OnDragged(PointerEvent pointer)
    {
        base.OnDragged(pointer);
        Avatar.Placement.LocalEuler += new Vector3(0, pointer.Delta.X * DegreesPerUnit, 0);
    }

    protected override void OnClick(PointerEvent pointer)
    {
        base.OnClick(pointer);
        if (!pointer.IsDrag)
            AvatarClicked?.Invoke();
    }
}
