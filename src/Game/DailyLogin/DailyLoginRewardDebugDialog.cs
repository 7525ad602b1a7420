using System.Globalization;

namespace Quenvar.Lirra.DailyLogin;

/// <summary>
/// For developers: lists the player's campaigns with their days, and writes out the server's date.
/// Only the gallery shows it.
/// </summary>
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
        campaignDropdown.Options = [.. CurrentPlayer.Data.DailyLoginRewards.Select(record => record.DailyLoginCampaignId)];
        campaignDropdown.Changed += index => Choose(campaignDropdown.Options[index]);
        dayDropdown.Changed += index => dayField.Text = dayDropdown.Options[index];
        nowButton.Clicked += () =>
            dateField.Text = BackendService.Instance.ServerDateTime.ToString("MM/dd/yyyy", CultureInfo.InvariantCulture);
        closeButton.Clicked += OnBackButton;
        if (campaignDropdown.Options is [var first, ..])
            Choose(first);
    }

    void Choose(string campaignID)
    {
        campaignField.Text = campaignID;
        var dayCount = GameData.Current.GetGameDataDailyLoginCampaignByCampaignId(campaignID)?.Rewards.Length ?? 0;
        dayDropdown.Options = [.. Enumerable.Range(1, dayCount).Select(day => $"{day}")];
    }
}
