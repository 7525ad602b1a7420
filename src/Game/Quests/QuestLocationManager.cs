namespace Quenvar.Lirra.Quests;

/// <summary>Where the Go button of a quest leads.</summary>
public static class QuestLocationManager
{
    public static bool HasDestination(BaseGameDataQuest quest) => quest.QuestLocation is not (QuestLocation.None or QuestLocation.Tournament);

    /// <summary>Makes the quest's weapon the active one, where that helps, and goes to its location.</summary>
    public static void ProceedQuest(BaseGameDataQuest quest)
    {
        if (quest.QuestLocation is QuestLocation.Battle or QuestLocation.Equipment or QuestLocation.Campaign && quest.GetRequiredWeapon() is { } weapon)
            CurrentPlayer.PresetManager.ChangePresetByWeaponType(weapon);
        var locations = GameLocations.Instance;
        switch (quest.QuestLocation)
        {
            case QuestLocation.Battle: BattleButton.StartBattle(); break;
            case QuestLocation.Clan: ProceedToClan(); break;
            case QuestLocation.Inventory: locations.GoToLocation(GameLocation.Inventory); break;
            case QuestLocation.Campaign: locations.GoToLocation(GameLocation.CampaignSelect); break;
            case QuestLocation.Card: locations.GoToLocation(GameLocation.CardInventory); break;
            case QuestLocation.Equipment: locations.GoToLocation(GameLocation.EquipmentInventory, GetSlot(quest)?.ToString() ?? ""); break;
        }
    }

    static EquipmentSlotType? GetSlot(BaseGameDataQuest quest) =>
        quest.QuestObjective != QuestObjective.MustUse ? null
        : quest.GetRequiredWeapon() != null ? EquipmentSlotType.Weapon
        : QuestEquipmentSlot.FromEquipmentSlotString(quest.QuestObjectiveValue)?.EquipmentSlotType;

    static void ProceedToClan()
    {
        const string texts = "clans/common/error/not-enough-level-to-participate-in-clan-activity";
        if (CurrentPlayer.IsReadyForClanActivity)
            LirraDialogHelper.ShowClanDialog();
        else
            LirraDialogHelper.ShowMessage($"{texts}/title".Get(), $"{texts}/message".Format(GameData.Current.GameConfigLive.ClanUnlockLevel));
    }
}
