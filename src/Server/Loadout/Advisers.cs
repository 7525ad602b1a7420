namespace Quenvar.Lirra.Server;

/// <summary>The experience of the blacksmith and the weapon master with a player.</summary>
sealed class Advisers : ServerFeature
{
    /// <summary>Adds experience, multiplied by the adviser's lucky hour, and gives a loot box for each level gained.</summary>
    public PlayerLootBox[] AddXP(Account player, NPC npc, long xp)
    {
        var (user, isBlacksmith) = (player.Data.User, npc == NPC.Blacksmith);
        var gained = (int)xp * GetLuckyMultiplier(LuckyHourType.NPCXP, npc);
        var total = isBlacksmith ? user.BlacksmithNpcXp += gained : user.WeaponMasterNpcXp += gained;
        var giftCategory = isBlacksmith ? LootBoxCategory.Blacksmith : LootBoxCategory.WeaponMaster;
        return player.GetFriendshipGifts(total - gained, total, giftCategory, GameData);
    }
}
