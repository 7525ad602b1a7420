using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Lirra.Dialogs;

/// <summary>Opens features from anywhere. A feature adds its own places to <see cref="GameLocations"/>.</summary>
public static partial class LirraDialogHelper
{
    static GameLocation SourceOf(CurrencyID currency) =>
        currency == CurrencyID.SoftCurrency ? GameLocation.ShopSoftCurrency
        : currency == CurrencyID.HardCurrency ? GameLocation.ShopHardCurrency
        : currency == CurrencyID.CampaignEnergy ? GameLocation.PurchaseEnergy
        : GameLocation.OverchargeCurrency;

    /// <summary>Whether there is a place with more of a currency.</summary>
    public static bool HasMore(CurrencyID currency) => GameLocations.Instance.Has(SourceOf(currency));

    public static void ShowMore(
        CurrencyID currency, ShopEnterType enterType = ShopEnterType.CurrencyButton, PurchaseType? purchaseType = null)
    {
        if (currency == CurrencyID.SoftCurrency || currency == CurrencyID.HardCurrency)
            ShowBankShop(currency, enterType, purchaseType);
        else
            Enter(SourceOf(currency));
    }

    public static void ShowProfile(string playerID) => Enter(GameLocation.PlayerProfile, playerID);

    /// <summary>Shows a clan by its id, else the player's own, else the clan search.</summary>
    public static void ShowClanDialog(string clanID = "") => Enter(GameLocation.ClanInfo, clanID);

    /// <summary>Opens the current tournament, or says why the player cannot see one.</summary>
    public static void ShowTournamentDialog()
    {
        if (!IsInClan)
            ShowMessage("tournament/no-clan-popup-title".Get(), "tournament/no-clan-popup-message".Get());
        else if (TournamentManager.GetCurrentTournamentData() == null)
            ShowMessage("tournament/coming-soon-title".Get(), "tournament/coming-soon-message".Get());
        else
            TournamentDialog.Show();
    }

    public static void ShowBossFightDialog()
    {
        if (IsInClan && BossFightManager.CurrentEventData != null)
            BossFightDialog.Show();
        else if (IsInClan)
            ShowMessage("common/buttons/coming-soon".Get(), "boss-fight/overview/inactive-state".Get());
        else
            ShowConfirmation("boss-fight/no-clan-popup-title".Get(), "boss-fight/no-clan-popup-message".Get(), isYes =>
            {
                if (isYes)
                    ShowClanDialog();
            }, "clans/search-dialog/search-title".Get(), "common/buttons/close".Get());
    }

    static bool IsInClan => CurrentPlayer.Profile.ClanID.Length > 0;

    static void Enter(GameLocation place, string extra = "") => GameLocations.Instance.GoToLocation(place, extra);

    /// <summary>Asks whether to fight in spite of a mediocre connection.</summary>
    public static void ShowQuiteWeakConnectionPopup(Action<bool> callback) =>
        ShowConfirmation(
            "matchmaking/popup/connection-status-title".Get(), "matchmaking/popup/connection-status-description".Get(), callback);

    /// <summary>Says that the connection is too weak for a fight. The callback gets false.</summary>
    public static void ShowWeakConnectionPopup(Action<bool> callback) =>
        ShowMessage("matchmaking/popup/bad-connection-title".Get(), "matchmaking/popup/bad-connection-description".Get(),
            () => callback(false));
}
