namespace Quenvar.Lirra.Server;

/// <summary>What the server gives a player and takes from him.</summary>
sealed partial class Account
{
    /// <summary>In bytes. Each request of a player reads all of his account; usual ones have 20 to 60 KB.</summary>
    const int MaxLength = 1 << 20, LeastReduction = 100;

    /// <summary>The running action takes a price.</summary>
    [JsonIgnore] public bool IsBuying { get; set; }

    /// <summary>
    /// Refuses to sell anything to a player who owns too much, unless it uses up some of that. What he has earned or paid is always given.
    /// </summary>
    public void CheckLength(int before, int now)
    {
        if (IsBuying && now > Math.Max(MaxLength, before - LeastReduction))
            throw new Refused(ErrorCode.BadRequest, "refused/account-full");
    }

    /// <summary>
    /// Takes a price, or refuses the action. Energy grows with time and is taken by <see cref="ServerRules.SpendEnergy"/>.
    /// </summary>
    public void Pay(CurrencyID currency, long amount)
    {
        ArgumentOutOfRangeException.ThrowIfEqual(currency, CurrencyID.CampaignEnergy);
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        IsBuying |= amount > 0;
        var user = Data.User;
        user.AddCurrency(currency, -amount);
        if (user.SoftCurrency < 0 || user.HardCurrency < 0 || user.OverchargeCurrency < 0)
            throw new Refused(ErrorCode.BadRequest, "refused/not-enough-currency");
    }

    /// <summary>Experience brings levels, and levels bring energy.</summary>
    public void AddXP(long xp, GameData data)
    {
        Data.User.XP += xp;
        for (var reached = data.GetPlayerLevelByXP(Data.User.XP)?.PlayerLevel ?? 0; Data.User.Level < reached;)
            Data.User.ExtraEnergy += data.GetPlayerLevelByLevel(++Data.User.Level)?.LevelUpEnergyGain ?? 0;
    }

    /// <summary>Gives the next background that the player's rank unlocks; null when there is none.</summary>
    public PlayerBackground? UnlockBackground(GameData data)
    {
        var rank = Data.User.GetPVPRank(data)?.Rank ?? 1;
        var picture = data.Backgrounds.FirstOrDefault(row => row.UnlockRank > 0 && row.UnlockRank <= rank && !Data.Backgrounds.Has(row.ID));
        if (picture == null)
            return null;
        var unlocked = new PlayerBackground { CosmeticID = picture.ID, PlayerID = ID, IsNew = true };
        Data.Backgrounds.Add(unlocked);
        return unlocked;
    }

    public PlayerLootBox AddLootBox(string id, GameData data)
    {
        var box = new PlayerLootBox
        {
            LootBoxDatabaseID = Guid.NewGuid().ToString("N"), LootBoxGameDataID = id, PlayerLevel = Data.User.Level,
            PVPRank = Data.User.GetPVPRank(data)?.Rank ?? 1,
        };
        Data.LootBoxes.Add(box);
        return box;
    }
}

/// <summary>The only way to give rewards. An unknown reward is reported as an error.</summary>
sealed class Grants : ServerFeature
{
    public void Give(Account player, IEnumerable<RewardData> rewards, RewardResponseData reply)
    {
        foreach (var reward in GameData.Resolve(rewards, player.Data.User))
            if (Check.That(IsKnown(reward), $"Cannot grant the unknown {reward.Type!.Value} \"{reward.ID}\""))
            {
                Give(player, reward, reply);
                Report(player, new RewardGranted(reward));
            }
        reply.User = player.Data.User;
    }

    bool IsKnown(RewardData reward) => reward.Type!.ObjectType == null || GameData.GetItem(reward.Type, reward.ID) != null;

    /// <summary>An experience boost is left to the season, which listens to <see cref="RewardGranted"/>.</summary>
    void Give(Account player, RewardData reward, RewardResponseData reply)
    {
        var type = reward.Type!;
        if (type.Currency is { } currency)
        {
            player.Data.User.AddCurrency(currency, reward.Amount);
            reply.AddCurrency(currency, reward.Amount);
        }
        else if (type == RewardType.PlayerXp)
            player.AddXP(reward.Amount, GameData);
        else if (type == RewardType.Card)
            GiveCard(player, reward, reply);
        else if (type == RewardType.Equipment)
            for (var i = 0; i < reward.Amount; i++)
                Add(player, EquipmentMaker.Make(GameData, GameData.GetGameDataEquipmentById(reward.ID)!, player.ID, Chance), reply);
        else if (type == RewardType.LootBox)
            reply.RewardObjects.AddRange(Enumerable.Range(0, reward.Amount).Select(_ => player.AddLootBox(reward.ID, GameData)));
        else if (type.Category == RewardCategory.Cosmetic)
            GiveCosmetic(player, reward, reply);
    }

    /// <summary>Copies beyond the collecting limit become soft currency.</summary>
    void GiveCard(Account player, RewardData reward, RewardResponseData reply)
    {
        var card = GameData.GetGameDataCardById(reward.ID)!;
        var owned = player.Data.Cards.Find(card.ID) ?? new(card.ID, 1) { PlayerID = player.ID, IsNew = true };
        var taken = Math.Clamp(GameData.GameConfigLive.GetCardCollectingLimit(card.Rarity) - owned.Amount, 0, reward.Amount);
        owned.Amount += taken;
        Add(player, owned, reply);
        if (taken < reward.Amount)
            Convert(player, card.ID, reward.Amount - taken, card.PriceSoftCurrency / 2, reply);
    }

    /// <summary>A cosmetic that the player owns already is listed all the same, and paid for in soft currency.</summary>
    void GiveCosmetic(Account player, RewardData reward, RewardResponseData reply)
    {
        if (player.Data.Cosmetics.FirstOrDefault(cosmetic => cosmetic.CosmeticID == reward.ID) is { } owned)
        {
            Add(player, owned, reply);
            Convert(player, reward.ID, 1, GameData.GetItem(reward.Type, reward.ID)!.Rarity.Pick(100, 300, 900, 2500), reply);
            return;
        }
        var cosmetic = (BasePlayerCosmetic)Activator.CreateInstance(reward.Type!.ObjectType!)!;
        cosmetic.CosmeticID = reward.ID;
        cosmetic.PlayerID = player.ID;
        cosmetic.IsNew = true;
        Add(player, cosmetic, reply);
    }

    static void Add(Account player, IRewardable item, RewardResponseData reply)
    {
        player.Data.Add(item);
        // Copies of one card are listed once.
        if (!reply.RewardObjects.Contains(item))
            reply.RewardObjects.Add(item);
    }

    static void Convert(Account player, string id, int copies, long price, RewardResponseData reply)
    {
        player.Data.User.AddCurrency(CurrencyID.SoftCurrency, copies * price);
        // One entry for each item, however often it came.
        var entry = reply.ConvertedRewards.Find(known => known.RewardGameDataID == id)
            ?? new() { RewardGameDataID = id, CurrencyID = CurrencyID.SoftCurrency };
        reply.ConvertedRewards.Remove(entry);
        reply.ConvertedRewards.Add(entry with
        {
            RewardAmountExceeded = entry.RewardAmountExceeded + copies, CurrencyAmount = entry.CurrencyAmount + copies * price,
        });
    }
}
