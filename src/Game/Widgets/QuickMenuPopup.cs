using Quenvar.Pooling;

namespace Quenvar.Lirra.Widgets;

public enum ButtonType { Normal, Special, Disabled, Cancel }

/// <summary>One action of the quick menu.</summary>
public sealed record ButtonData(ButtonType Type, string Text, Action Action);

/// <summary>One button of the quick menu, from a pool.</summary>
sealed class QuickMenuButton : PoolObject
{
    Button button = null!;
    Action? clicked;

    protected override void OnWake()
    {
        base.OnWake();
        button = Object.Add<Button>();
        button.Clicked += () => clicked?.Invoke();
    }

    public void Init(ButtonData choice, Action clicked)
    {
        this.clicked = clicked;
        Object.Name = button.Text = choice.Text;
        button.Interactable = choice.Type != ButtonType.Disabled;
        button.Style = choice.Type switch
        {
            ButtonType.Special => "primarySmall",
            ButtonType.Cancel => "dangerSmall",
            _ => "secondarySmall",
        };
    }

    protected override void OnReturned() => clicked = null;
}

/// <summary>A few buttons beside what the player touched. There is one at a time, and a press elsewhere closes it.</summary>
public sealed class QuickMenuPopup : PoolObject
{
    /// <summary>The distance of a tail at the left or right from that edge of the bubble.</summary>
    const float TailInset = 60;

    [Element] Panel dialogTail = null!;
    [Element] Label messageText = null!;
    [Element] Row buttons = null!;
    Component target = null!;
    Action? returned;
    Vector2 place;
    long openedFrame;

    internal void Init(Component touched, float offsetY, string message, Action? onReturn, IReadOnlyList<ButtonData> choices)
    {
        target = touched;
        returned = onReturn;
        place = target.Rect.Center;
        openedFrame = Clock.Frame;
        messageText.Text = message;
        messageText.Visible = message.Length > 0;
        buttons.Visible = choices.Count > 0;
        foreach (var choice in choices)
        {
            var button = (QuickMenuButton)PoolManager.Instance.RentObject(QuickMenuManager.ButtonPool, buttons.Object)!;
            button.Init(choice, () =>
            {
                choice.Action();
                ReturnPopup();
            });
        }
        PointAt(target.Rect.Corners, offsetY);
    }

    /// <summary>Puts the tail in the middle, or to a side where the bubble would otherwise leave the screen.</summary>
    void PointAt(Vector2[] corners, float offsetY)
    {
        var tip = Vector2.Lerp(corners[0] + corners[3], corners[1] + corners[2], offsetY) / 2;
        var size = Rect.Size;
        var screen = World.Screen.Size;
        var tailX = tip.X + size.X / 2 > screen.X ? size.X - TailInset : tip.X - size.X / 2 < 0 ? TailInset : size.X / 2;
        dialogTail.Rect.Position = dialogTail.Rect.Position with { X = tailX };
        Rect.Position = Vector2.Clamp(tip + new Vector2(-tailX, dialogTail.Rect.Height), default, Vector2.Max(screen - size, default));
    }

    /// <summary>Closes the menu.</summary>
    public void ReturnPopup()
    {
        if (QuickMenuManager.Instance.ActivePopup != this)
            return;
        QuickMenuManager.Instance.ActivePopup = null;
        foreach (var button in buttons.Object.GetAllInChildren<QuickMenuButton>().ToArray())
            PoolManager.Instance.ReturnObject(button);
        PoolManager.Instance.ReturnObject(this);
        returned?.Invoke();
    }

    /// <summary>Its target has disappeared or scrolled away, or the player has pressed elsewhere.</summary>
    internal bool IsLeft => target is not { IsAlive: true, IsActive: true } || target.Rect.Center != place
        || Clock.Frame > openedFrame && World.Input.WasPressed && !Rect.Contains(World.Input.Position);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsLeft)
            ReturnPopup();
    }
}

/// <summary>Holds the one open quick menu above all dialogs.</summary>
public sealed class QuickMenuManager : MonoSingleton<QuickMenuManager>
{
    internal const string ButtonPool = "quick_menu_button";
    const string PopupPool = "quick_menu_popup";

    internal QuickMenuPopup? ActivePopup { get; set; }

    public bool HasPopup => ActivePopup != null;

    /// <summary>Opens the menu above a target; null while another one is open.</summary>
    /// <param name="onReturn">Runs when the menu has closed.</param>
    public QuickMenuPopup? RentPopup(Component target, string message, Action? onReturn, params IReadOnlyList<ButtonData> choices) =>
        RentPopup(target, offsetY: 1, message, onReturn, choices);

    /// <param name="offsetY">Where the tail points, as a share of the target's height: 0 is its lower edge, 0.5 its centre.</param>
    public QuickMenuPopup? RentPopup(Component target, float offsetY, string message, Action? onReturn,
        params IReadOnlyList<ButtonData> choices)
    {
        // A quick click elsewhere comes before the menu's own frame.
        if (ActivePopup is { IsLeft: true })
            ReturnActivePopup();
        if (HasPopup)
            return null;
        ActivePopup = (QuickMenuPopup)PoolManager.Instance.RentObject(PopupPool, Object)!;
        ActivePopup.Init(target, offsetY, message, onReturn, choices);
        return ActivePopup;
    }

    public void ReturnActivePopup() => ActivePopup?.ReturnPopup();

    protected override void OnWake()
    {
        base.OnWake();
        Object.Add<Canvas>().Order = 100;
        var pools = PoolManager.Instance;
        var options = new PoolOptions { InitialSize = 0, ForceReturn = false, PooledExpiration = 300 };
        pools.CreatePoolIfNotExists(PopupPool, parent => parent.World.Layouts.Build<QuickMenuPopup>(parent), options);
        pools.CreatePoolIfNotExists(ButtonPool, parent => parent.Create(ButtonPool).Add<QuickMenuButton>(), options);
    }
}
