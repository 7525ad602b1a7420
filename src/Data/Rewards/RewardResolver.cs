namespace Quenvar.Lirra.Data;

public sealed partial class GameData
{
    /// <summary>
    /// Resolves rewards for one player, to show or to grant them: a box without an id becomes the box of its category at the player's rank,
    /// a skin set becomes its skins, and empty rewards are left out.
    /// </summary>
    public IEnumerable<RewardData> Resolve(IEnumerable<RewardData> rewards, LirraUser user) =>
        rewards.Where(reward => reward is { Type: not null, Amount: > 0 }).SelectMany(reward => Resolve(reward, user));

    IEnumerable<RewardData> Resolve(RewardData reward, LirraUser user)
    {
        if (reward.Type == RewardType.LootBox && reward is { ID: "", Category: { } category })
        {
            var box = GetGameDataLootBoxByCategoryAndRank(category, user.GetPVPRank(this)?.Rank ?? 1);
            return [new(reward.Type, box?.Id ?? "", reward.Amount)];
        }
        if (reward.Type == RewardType.Skin && GetGameDataEquipmentSkinSetById(reward.ID) is { } skins)
            return skins.Skins.Select(id => new RewardData(RewardType.Skin, id));
        return [reward];
    }
}
