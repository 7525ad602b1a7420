namespace Quenvar.Lirra.Tutorial;

/// <summary>Evaluates the conditions and screens of the tutorial sets.</summary>
public static class TutorialRules
{
    public static Dictionary<TutorialCondition, Func<bool>> Conditions { get; } = new()
    {
        [TutorialCondition.CompletedQuest1] = () => IsSetFinished(TutorialSetType.Quest1),
        [TutorialCondition.ShopTutorialComplete] = () => IsSetFinished(TutorialSetType.Shop),
        [TutorialCondition.CardEquipComplete] = () => IsSetFinished(TutorialSetType.CardChange),
        [TutorialCondition.WeaponChangeComplete] = () => IsSetFinished(TutorialSetType.WeaponChange),
        [TutorialCondition.EnoughSoftCurrency] = () => CurrentPlayer.CardManager.GetFirstUpgradeableCard() != null,
        [TutorialCondition.HasUpgradableCard] = () => CurrentPlayer.Data.Cards.Has(Config.CardUpgradeTutorialId),
        [TutorialCondition.RankedUp] = () => CurrentPlayer.Profile.GetPVPRank()?.Rank > 1,
        [TutorialCondition.NewWeaponType] = () => CurrentPlayer.PresetManager.IsNewWeaponPreset(WeaponType.SwordAndShield),
        [TutorialCondition.PlayerInClan] = () =>
            Clans.ClanSystem.Instance.PlayerClan?.Members.Count >= GameData.Current.GameConfigLive.TournamentClanMemberRequirement,
        [TutorialCondition.ClanUnlock] = () => CurrentPlayer.IsReadyForClanActivity,
        [TutorialCondition.CampaignUnlock] = () => CurrentPlayer.Data.CompletedChapters.Count == 0
            && CurrentPlayer.Profile.Level >= GameData.Current.CampaignEpisodeDataArray.FirstOrDefault()?.LevelRequired,
        [TutorialCondition.HasEnhanceEquipment] = () =>
            EnhanceEquipmentTutorial.HasEnoughLevel() && EnhanceEquipmentTutorial.GetBaseItem() != null,
        [TutorialCondition.CharacterComplete] = () => CurrentPlayer.Profile.CharacterCreated,
        [TutorialCondition.FreeLootboxAvailable] = () => CurrentPlayer.Profile.IsTutorialLootboxAvailable == true,
        [TutorialCondition.PVPUnlocked] = () => CurrentPlayer.IsPVPUnlocked,
    };

    static GameConfig Config => GameData.Current.GameConfig;

    /// <summary>A set that names any other screen may start anywhere.</summary>
    static readonly TutorialScreen[] screens =
        [TutorialScreen.QuestScreen, TutorialScreen.MainMenu, TutorialScreen.InventoryScreen, TutorialScreen.ShopScreen];

    internal static bool IsConditionMet(this TutorialCondition condition) => Conditions.TryGetValue(condition, out var test) && test();

    internal static bool MatchDialog(this TutorialScreen screen, BaseDialog? dialog)
    {
        var wanted = screen == TutorialScreen.EquipmentInfo ? TutorialScreen.ShopScreen : screen;
        return !screens.Contains(wanted) || (dialog as LirraDialog)?.TutorialScreen == wanted;
    }

    static bool IsSetFinished(TutorialSetType set) => TutorialManager.Instance.GetSetByID(set)?.IsFinished == true;
}
