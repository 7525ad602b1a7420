namespace Quenvar.Lirra.Server;

/// <summary>What the server gives a player and takes from him.</summary>
sealed partial class Account
{
    /// <summary>Takes a price. Who has less is refused, and with him all that the action did.</summary>
    public void Pay(CurrencyID currency, long amount)
    {
        var user = Data.User;
        user.AddCurrency(currency, -amount);
        if (user.SoftCurrency < 0 || user.HardCurrency < 0 || user.OverchargeCurrency < 0)
            throw new Refused(ErrorCode.BadRequest, "Not enough currency");
    }

    /// <summary>Experience brings levels, and levels bring energy.</summary>
    public void AddXP(long xp, GameData data)
    {
        Data.User.XP += xp;
        for (var reached = data.GetPlayerLevelByXP(Data.User.XP)?.PlayerLevel ?? 0; Data.User.Level < reached;)
            Data.User.ExtraEnergy += data.GetPlayerLevelByLevel(++Data.User.Level)?.LevelUpEnergyGain ?? 0;
    }

    /// <summary>Higher ranks fight in other places, and take a picture of them home.</summary>
    public PlayerBackground? UnlockBackground(GameData data)
    {
        var rank = Data.User.GetPVPRank(data)?.Rank ?? 1;
        if (data.Backgrounds.FirstOrDefault(row => row.UnlockRank > 0 && row.UnlockRank <= rank && !Data.Backgrounds.Has(row.ID)) is not { } picture)
            return null;
        var unlocked = new PlayerBackground { CosmeticID = picture.ID, PlayerID = ID, IsNew = true };
        Data.Backgrounds.Add(unlocked);
        return unlocked;
    }

    public PlayerLootBox AddLootBox(string id, GameData data)
    {
        var box = new PlayerLootBox
        {
            LootBoxDatabaseID = Guid.NewGuid().ToString("N"), LootBoxGameDataID = id, PlayerLevel = Data.User.Level, PVPRank = Data.User.GetPVPRank(data)?.Rank ?? 1,
        };
        Data.LootBoxes.Add(box);
        return box;
    }

    /// <summary>Somebody knows the player better now; for each level of friendship he gives a box.</summary>
    public PlayerLootBox[] GetFriendshipGifts(long xpBefore, long xpAfter, LootBoxCategory category, GameData data)
    {
        var levels = (int)(data.GetNpcLevelByXp(xpAfter) - data.GetNpcLevelByXp(xpBefore));
        var gift = levels > 0 ? data.GetGameDataLootBoxByCategoryAndRank(category, Data.User.GetPVPRank(data)?.Rank ?? 1) : null;
        return gift == null ? [] : [.. Enumerable.Range(0, levels).Select(_ => AddLootBox(gift.Id, data))];
    }

    /// <summary>Gives rewards and tells of them in the reply.</summary>
    public void Grant(IEnumerable<RewardData> rewards, RewardResponseData reply, GameData data)
    {
        foreach (var reward in rewards)
            Grant(reward, reply, data);
        reply.User = Data.User;
    }

    void Grant(RewardData reward, RewardResponseData reply, GameData data)
    {
        var type = reward.Type;
        if (type?.Currency is { } currency)
        {
            Data.User.AddCurrency(currency, reward.Amount);
            reply.AddCurrency(currency, reward.Amount);
        }
        else if (type == RewardType.PlayerXp)
            AddXP(reward.Amount, data);
        else if (type == RewardType.Card)
            GrantCard(reward, reply, data);
        else if (type == RewardType.Equipment && data.GetGameDataEquipmentById(reward.ID) is { } piece)
            for (var i = 0; i < reward.Amount; i++)
                Give(EquipmentMaker.Make(data, piece, ID), reply);
        else if (type == RewardType.LootBox)
            reply.RewardObjects.AddRange(Enumerable.Range(0, reward.Amount).Select(_ => AddLootBox(reward.ID, data)));
        else
            GrantCosmetic(reward, reply, data);
    }

    /// <summary>Copies beyond what the player can hold are paid for.</summary>
    void GrantCard(RewardData reward, RewardResponseData reply, GameData data)
    {
        if (data.GetGameDataCardById(reward.ID) is not { } card)
            return;
        var owned = Data.Cards.Find(card.ID) ?? new(card.ID, 1) { PlayerID = ID, IsNew = true };
        var taken = Math.Clamp(data.GameConfigLive.GetCardCollectingLimit(card.Rarity) - owned.Amount, 0, reward.Amount);
        owned.Amount += taken;
        Give(owned, reply);
        if (taken < reward.Amount)
            Convert(card.ID, reward.Amount - taken, card.PriceSoftCurrency / 2, reply);
    }

    /// <summary>A second one of its kind is paid for.</summary>
    void GrantCosmetic(RewardData reward, RewardResponseData reply, GameData data)
    {
        if (data.GetItem(reward.Type, reward.ID) is not { } item)
            return;
        if (Data.Cosmetics.Any(cosmetic => cosmetic.CosmeticID == reward.ID))
        {
            Convert(reward.ID, 1, item.Rarity.Pick(100, 300, 900, 2500), reply);
        }
        else if (Activator.CreateInstance(reward.Type!.ObjectType!) is BasePlayerCosmetic cosmetic)
        {
            (cosmetic.CosmeticID, cosmetic.PlayerID, cosmetic.IsNew) = (reward.ID, ID, true);
            Give(cosmetic, reply);
        }
    }

    void Give(IRewardable item, RewardResponseData reply)
    {
        Data.Add(item);
        // Copies of one card are told of together.
        if (!reply.RewardObjects.Contains(item))
            reply.RewardObjects.Add(item);
    }

    void Convert(string id, int copies, long price, RewardResponseData reply)
    {
        Data.User.AddCurrency(CurrencyID.SoftCurrency, copies * price);
        reply.ConvertedRewards.Add(new() { RewardGameDataID = id, RewardAmountExceeded = copies, CurrencyAmount = copies * price, CurrencyID = CurrencyID.SoftCurrency });
    }
}
