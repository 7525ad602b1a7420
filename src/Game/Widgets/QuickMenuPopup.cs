namespace Quenvar.Lirra.Widgets;

public enum ButtonType { Normal, Special, Disabled, Cancel }

/// <summary>One thing that can be done with what was touched.</summary>
public sealed record ButtonData(ButtonType Type, string Text, Action Action);

/// <summary>A few buttons beside what the player touched. There is one at a time, and a press elsewhere closes it.</summary>
public sealed class QuickMenuPopup : Component
{
    // From the near edge of the bubble to the tip of its tail.
    const float TailX = 89, TailHeight = 24;

    [Element] Panel bubble = null!;
    [Element] Label messageText = null!;
    [Element] Row buttons = null!;
    Component target = null!;
    Action? returned;

    internal void Init(Component touched, string message, Action? onReturn, IReadOnlyList<ButtonData> choices)
    {
        (target, returned) = (touched, onReturn);
        messageText.Text = message;
        messageText.Visible = message.Length > 0;
        buttons.Visible = choices.Count > 0;
        foreach (var choice in choices)
        {
            var button = buttons.Object.Create(choice.Text).Add<Button>();
            button.Style = choice.Type switch { ButtonType.Special => "primarySmall", ButtonType.Cancel => "dangerSmall", _ => "secondarySmall" };
            button.Text = choice.Text;
            button.Interactable = choice.Type != ButtonType.Disabled;
            button.Clicked += () =>
            {
                choice.Action();
                ReturnPopup();
            };
        }
        MoveAbove(target.Rect);
    }

    /// <summary>The tail points at the middle of the target; near the right edge of the screen the bubble turns round.</summary>
    void MoveAbove(Rect target)
    {
        var tip = target.Center.X;
        var isTurned = tip - TailX + Rect.Width > World.Screen.Size.X;
        bubble.Rect.Scale = new(isTurned ? -1 : 1, 1);
        var left = isTurned ? tip + TailX - Rect.Width : tip - TailX;
        Rect.Position = new(Math.Clamp(left, 0, Math.Max(0, World.Screen.Size.X - Rect.Width)), target.Corners[1].Y + TailHeight);
        if (Rect.Position.Y + Rect.Height > World.Screen.Size.Y)
            Rect.Position = Rect.Position with { Y = World.Screen.Size.Y - Rect.Height };
    }

    /// <summary>Closes the menu.</summary>
    public void ReturnPopup()
    {
        if (QuickMenuManager.Instance.ActivePopup != this)
            return;
        QuickMenuManager.Instance.ActivePopup = null;
        Object.Destroy();
        returned?.Invoke();
    }

    // The press goes on to whatever lies there. With its screen the menu goes too: the back key needs no press.
    protected override void OnFrame()
    {
        if (target is not { IsAlive: true, IsActive: true } || World.Input.WasPressed && !Rect.Contains(World.Input.Position))
            ReturnPopup();
    }
}

/// <summary>Holds the one open quick menu above all dialogs.</summary>
public sealed class QuickMenuManager : MonoSingleton<QuickMenuManager>
{
    internal QuickMenuPopup? ActivePopup { get; set; }

    public bool HasPopup => ActivePopup != null;

    /// <summary>Opens the menu above something; null while another one is open.</summary>
    /// <param name="onReturn">Runs last, when the menu has gone.</param>
    public QuickMenuPopup? RentPopup(Component target, string message, Action? onReturn, params IReadOnlyList<ButtonData> choices)
    {
        if (HasPopup)
            return null;
        ActivePopup = World.Layouts.Build<QuickMenuPopup>(Object);
        ActivePopup.Init(target, message, onReturn, choices);
        return ActivePopup;
    }

    public void ReturnActivePopup() => ActivePopup?.ReturnPopup();

    protected override void OnWake()
    {
        base.OnWake();
        Object.Add<Canvas>().Order = 100;
    }
}
