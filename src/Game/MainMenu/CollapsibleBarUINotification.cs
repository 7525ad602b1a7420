namespace Quenvar.Lirra.MainMenu;

/// <summary>
/// On a <see cref="CollapsibleBar"/>: its own badge stands for the badges of its content while the bar is collapsed.
/// Only the gallery shows it.
/// </summary>
public sealed class CollapsibleBarUINotification : Component
{
    CollapsibleBar Bar => Get<CollapsibleBar>()!;

    public void UpdateNotification()
    {
        var members = Object.Find("content")!.GetAllInChildren<Badge>(includeInactive: true);
        var own = Object.GetAllInChildren<Badge>(includeInactive: true).Except(members).Single();
        own.Count = Bar.IsExpanded ? 0 : members.Sum(badge => badge.Count);
    }

    protected override void OnStart()
    {
        Bar.Expanded += UpdateNotification;
        Bar.Collapsed += UpdateNotification;
        UpdateNotification();
    }
}
