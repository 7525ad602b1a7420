namespace Quenvar.Lirra.MainMenu;

/// <summary>Buttons that belong together and unfold beside the one that opens them. A tap elsewhere folds them again.</summary>
public sealed class GroupIconPanel : Component
{
    const float Duration = .16f;

    [Element] Button disableArea = null!;
    [Element] SceneObject content = null!;
    Routine? unfolding;

    public event Action? Expanded;
    public event Action? Collapsed;

    public bool IsExpanded { get; private set; }

    /// <summary>The screen position of its left edge.</summary>
    public Vector2 Place { set => content.Rect.MoveTo(value); }

    /// <summary>Does nothing while the panel moves.</summary>
    public void ToggleDisplay()
    {
        if (unfolding is { IsRunning: true })
            return;
        IsExpanded = !IsExpanded;
        InterfaceSounds.Play(IsExpanded ? "SettingTapMenuShow" : "SettingTapMenuHide");
        unfolding = StartRoutine(Unfold());
    }

    /// <summary>Folds at once.</summary>
    public void ForceCollapse()
    {
        if (!IsExpanded)
            return;
        unfolding?.Stop();
        IsExpanded = false;
        InterfaceSounds.Play("SettingTapMenuHide");
        content.Rect.Scale = new(0, 1);
        Finish();
    }

    protected override void OnWake()
    {
        disableArea.Clicked += ForceCollapse;
        disableArea.Visible = false;
        content.Rect.Scale = new(0, 1);
        content.SetActive(false);
    }

    IEnumerator Unfold()
    {
        content.SetActive(true);
        for (var time = 0f; time < Duration; time += Clock.UnscaledDelta)
        {
            content.Rect.Scale = new(IsExpanded ? time / Duration : 1 - time / Duration, 1);
            yield return null;
        }
        content.Rect.Scale = new(IsExpanded ? 1 : 0, 1);
        Finish();
    }

    void Finish()
    {
        content.SetActive(IsExpanded);
        disableArea.Visible = IsExpanded;
        (IsExpanded ? Expanded : Collapsed)?.Invoke();
    }
}

/// <summary>Unfolds the appearance buttons. While they are folded, its badge shows the sum of theirs.</summary>
public sealed class CharacterButton : MenuButton
{
    GroupIconPanel panel = null!;
    MenuButton[] members = [];

    public override bool IsAvailable => members.Length > 0;
    public override int GetNotificationCount() => panel.IsExpanded ? 0 : members.Sum(member => member.GetNotificationCount());

    protected override void OnWake()
    {
        base.OnWake();
        panel = Object.GetInParents<BaseDialog>()!.Object.GetInChildren<GroupIconPanel>(includeInactive: true)!;
        panel.Expanded += Refresh;
        panel.Collapsed += Refresh;
    }

    public override void Refresh()
    {
        members = [.. panel.Object.GetAllInChildren<MenuButton>(includeInactive: true)];
        base.Refresh();
    }

    protected override void OnClicked() => Open();

    internal void Open()
    {
        var corners = Rect.Corners;
        panel.Place = (corners[2] + corners[3]) / 2;
        panel.ToggleDisplay();
    }
}
