namespace Quenvar.Lirra.Server;

/// <summary>The experience of the blacksmith and the weapon master with a player.</summary>
sealed class Advisers : ServerFeature
{
    /// <summary>Adds experience and gives a loot box for each level gained; the adviser's lucky hours multiply both.</summary>
    public PlayerLootBox[] AddXP(Account player, NPC npc, long xp)
    {
        var user = player.Data.User;
        var isBlacksmith = npc == NPC.Blacksmith;
        var gained = (int)xp * GetLuckyMultiplier(LuckyHourType.NPCXP, npc);
        var total = isBlacksmith ? user.BlacksmithNpcXp += gained : user.WeaponMasterNpcXp += gained;
        var giftCategory = isBlacksmith ? LootBoxCategory.Blacksmith : LootBoxCategory.WeaponMaster;
        var levels = (int)(GameData.GetNpcLevelByXp(total) - GameData.GetNpcLevelByXp(total - gained));
        var gifts = new RewardData(RewardType.LootBox, Amount: levels * GetLuckyMultiplier(LuckyHourType.NPCLootBoxGain, npc));
        return [.. Grant(player, [gifts with { Category = giftCategory }], new RewardResponseData()).RewardObjects.Cast<PlayerLootBox>()];
    }
}
