using System.Globalization;

namespace Quenvar.Lirra.DailyLogin;

/// <summary>For developers: lists the player's campaigns with their days, and writes out the server's date.</summary>
public sealed class DailyLoginRewardDebugDialog : LirraDialog
{
    [Element] Dropdown campaignDropdown = null!;
    [Element] Dropdown dayDropdown = null!;
    [Element] TextField campaignField = null!;
    [Element] TextField dayField = null!;
    [Element] TextField dateField = null!;
    [Element] Button nowButton = null!;
    [Element] Button closeButton = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        var calendars = DailyLoginRewardManager.Instance.GetCalendars(DailyLoginRewardType.All);
        campaignDropdown.Options = [.. calendars.Select(calendar => calendar.Campaign.Id)];
        campaignDropdown.Changed += index => Choose(calendars[index]);
        dayDropdown.Changed += index => dayField.Text = dayDropdown.Options[index];
        nowButton.Clicked += () =>
            dateField.Text = BackendService.Instance.ServerDateTime.ToString("MM/dd/yyyy", CultureInfo.InvariantCulture);
        closeButton.Clicked += OnBackButton;
        if (calendars is [var first, ..])
            Choose(first);
    }

    void Choose(LoginCalendar calendar)
    {
        campaignField.Text = calendar.Campaign.Id;
        dayDropdown.Options = [.. calendar.Days.Select(day => $"{day.Day}")];
    }
}
