using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Quests;

/// <summary>Where the Go button of a quest leads.</summary>
public static class QuestLocationManager
{
    public static bool HasDestination(BaseGameDataQuest quest) =>
        quest.QuestLocation is not (QuestLocation.None or QuestLocation.Tournament);

    /// <summary>Makes the quest's weapon the active one, where that helps, and goes to its location.</summary>
    public static void ProceedQuest(BaseGameDataQuest quest)
    {
        if (quest.QuestLocation is QuestLocation.Battle or QuestLocation.Equipment or QuestLocation.Campaign
            && quest.GetRequiredWeapon() is { } weapon)
            CurrentPlayer.PresetManager.ChangePresetByWeaponType(weapon);
        switch (quest.QuestLocation)
        {
            case QuestLocation.Battle: BattleButton.StartBattle(); break;
            case QuestLocation.Clan: ProceedToClan(); break;
            case QuestLocation.Inventory: LirraDialogHelper.ShowInventory(); break;
            case QuestLocation.Campaign: GameLocations.Instance.GoToLocation(GameLocation.CampaignSelect); break;
            case QuestLocation.Card: LirraDialogHelper.ShowCardInventory(); break;
            case QuestLocation.Equipment: LirraDialogHelper.ShowEquipmentInventory(GetSlot(quest) ?? EquipmentSlotType.Helmet); break;
        }
    }

    static EquipmentSlotType? GetSlot(BaseGameDataQuest quest) =>
        quest.QuestObjective != QuestObjective.MustUse ? null
        : quest.GetRequiredWeapon() != null ? EquipmentSlotType.Weapon
        : QuestEquipmentSlot.FromEquipmentSlotString(quest.QuestObjectiveValue)?.EquipmentSlotType;

    static void ProceedToClan()
    {
        if (CurrentPlayer.IsReadyForClanActivity)
            LirraDialogHelper.ShowClanDialog();
        else
            ClanSystem.DisplayNotReadyForClanActivity();
    }
}
