namespace Quenvar.Lirra.Loadout;

/// <summary>The rules and requests for owned cards. The cards are in <see cref="PlayerData.Cards"/>, the decks in the presets.</summary>
public sealed class CardManager(Player player)
{
    /// <summary>Enough copies and enough soft currency.</summary>
    public bool IsCardUpgradable(PlayerCard card) =>
        card.IsUpgradable() && player.Profile.SoftCurrency >= card.GetLevelByRarity()?.SoftCurrencyRequired;

    /// <summary>A card for the active preset's weapon that can be upgraded now.</summary>
    public PlayerCard? GetFirstUpgradeableCard() =>
        player.Data.Cards.FirstOrDefault(card => player.PresetManager.ActivePreset.IsCompatible(card) && IsCardUpgradable(card));

    /// <summary>The player's rank is high enough to find the card.</summary>
    public bool IsPVPRankCompatible(GameDataCard card) => player.Profile.GetPVPRank()?.Rank >= card.UnlockRank;

    public bool HaveEnoughCardForDonation(string gameDataCardID) => player.Data.Cards.Find(gameDataCardID) is { Amount: > 0 };

    /// <summary>Saves the changed presets first, so that the server holds the decks before the upgrade.</summary>
    public void UpgradeCard(Component owner, PlayerCard card, Action<UpgradeCardResponse> succeeded)
    {
        Check.That(IsCardUpgradable(card), "CardManager: card is not upgradable");
        player.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        owner.Ask(new UpgradeCardRequest(card.GameDataID), succeeded);
    }
}
