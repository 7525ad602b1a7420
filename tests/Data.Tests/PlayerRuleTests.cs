using Quenvar.Json;
using Quenvar.Lirra.Data;

public class PlayerRuleTests
{
    static readonly DateTime now = new(2031, 3, 10, 12, 0, 0, DateTimeKind.Utc);

    static readonly GameData data = JsonText.Read<GameData>("""
        {
          "card_shuffling": [{"rarity": "Common", "chance": "100"}],
          "player_level": [{"player_level": 1, "HP": 1000, "max_campaign_energy": 5}],
          "cards": [{"id": "C1", "rarity": "Common"}],
          "equipment_weapon": [{"id": "W", "slot_id": "Weapon", "type": "Long Sword", "stat_value_multiplier": "1"}],
          "equipment_armor": [{"id": "A", "slot_id": "Helmet", "stat_value_multiplier": "1.5"}],
          "equipment_perks": [
            {"id": "P1", "perk_group": "a", "perk_rank": "Rare", "min_value": 0, "max_value": 10, "perk_effect_value_min": 1,
              "perk_effect_value_max": 3},
            {"id": "P4", "perk_group": "a", "perk_rank": "Legendary", "min_value": 0, "max_value": 10, "perk_effect_value_min": 1,
              "perk_effect_value_max": 3},
            {"id": "P2", "perk_group": "b", "perk_rank": "Legendary", "min_value": 0, "max_value": 4, "perk_effect_value_min": 2,
              "perk_effect_value_max": 6},
            {"id": "P3", "perk_group": "b", "perk_rank": "Legendary", "perk_group_priority": 1, "min_value": 0, "max_value": 4,
              "perk_effect_value_min": 2, "perk_effect_value_max": 6}
          ],
          "game_config": {
            "campaign_energy_regen_interval": 30, "campaign_energy_regen_amount": 1, "equip_preset_amount": 6, "final_attack_value": 3,
            "base_poise_health_ls": "4", "rare_perk_rarity": 20, "legendary_perk_rarity": 30
          }
        }
        """)!;

    [Theory]
    [InlineData(95.5, 0, 3, 120)]
    [InlineData(95.5, 2, 5, null)]
    [InlineData(400, 0, 5, null)]
    [InlineData(-10, 0, 0, 30)]
    public void Energy_grows_with_time(double minutes, int extra, int total, int? next)
    {
        var user = new LirraUser { Level = 1, EnergyStartTime = now.AddMinutes(-minutes), ExtraEnergy = extra };
        Assert.Equal(total, user.GetTotalEnergy(data, now));
        Assert.Equal(next == null ? null : user.EnergyStartTime.AddMinutes(next.Value), user.GetNextEnergyRegenTime(data, now));
    }

    [Theory]
    [InlineData(-23, -48, true, 1)]
    [InlineData(-25, -48, false, 2)]
    [InlineData(60, -1, true, 4)]
    [InlineData(241, 1, true, 11)]
    public void Subscriptions_last_a_day_longer(int hoursLeft, int hoursToClaim, bool isValid, int days)
    {
        var subscription = new PlayerSubscription { ValidUntil = now.AddHours(hoursLeft), NextClaimDate = now.AddHours(hoursToClaim) };
        Assert.Equal((isValid, days), (subscription.IsValid(now), subscription.GetRemainingDay(now)));
    }

    [Theory]
    [InlineData("level", "less_than", "10", true)]
    [InlineData("level", "less_than", "9", false)]
    [InlineData("level", "greater_than_or_equal_to", "10", false)]
    [InlineData("pvp_rating", "equal_to", "1200", true)]
    [InlineData("tutorial_finished", "equal_to", "false", false)]
    public void A_segment_compares_the_player_with_its_own_value(string parameter, string comparison, string value, bool isMet)
    {
        var player = new ParameterValues("p", HardCurrency: 0, SoftCurrency: 0, PVPRating: 1200, Level: 9, "EU", TutorialFinished: true);
        Assert.Equal(isMet, new SegmentEvaluator { Parameter = parameter, Operator = comparison, Value = value }.Evaluate(player));
    }

    [Fact]
    public void Armour_counts_on_average_in_a_fight_and_perks_once_for_each_group()
    {
        PlayerEquipment[] worn = [New("W", 100), New("A", 6), New("A", 6), New("A", 6), New("A", 6), New("A", 7)];
        Assert.Equal((100, 9, 4), Read(PlayerStatsCalculator.GetTotalStats(data, 1, worn)));
        Assert.Equal((100, 47, 4), Read(PlayerStatsCalculator.GetTotalStats(data, 1, worn, totalDef: true)));
        Assert.Equal(300 + 47 + 1000, EquipmentPowerCalculator.GetEquipmentsPower(data, 1, worn));

        worn[0].Perks = new() { ["P1"] = "5", ["P3"] = "1" };
        worn[1].Perks = new() { ["P2"] = "4" };
        Assert.Equal(1347 + 34, EquipmentPowerCalculator.GetEquipmentsPower(data, 1, worn));
        worn[2].Perks = new() { ["P4"] = "5" };
        Assert.Equal(1347 + 40, EquipmentPowerCalculator.GetEquipmentsPower(data, 1, worn));

        static PlayerEquipment New(string id, int stats) => new() { GameDataID = id, Stats = stats };
        static (int, int, int) Read(PlayerStats stats) => ((int)stats.ATK, (int)stats.DEF, (int)stats.POISE);
    }

    [Fact]
    public void A_reply_merges_or_replaces_the_records_that_it_marks()
    {
        var player = new PlayerData { Cards = { new PlayerCard("C1", 1), new PlayerCard("Gone", 1) } };
        var known = player.Cards[0];
        new CardsReply { One = new("C2", 1) }.Apply(player, data);
        Assert.Equal(3, player.Cards.Count);
        new CardsReply { All = [new("C1", 4)] }.Apply(player, data);
        Assert.Equal(4, known.Level);
        Assert.Same(known, Assert.Single(player.Cards));
    }

    sealed class CardsReply : PlayerResponse
    {
        [UpdatesPlayer] public PlayerCard? One { get; init; }
        [UpdatesPlayer(Replace = true)] public PlayerCard[]? All { get; init; }
    }

    [Fact]
    public void A_grant_reaches_the_records_once_and_in_place()
    {
        var player = new PlayerData { Cards = { new PlayerCard("C1", 2) { Amount = 5 }, new PlayerCard("Gone", 1) } };
        var (known, changes) = (player.Cards[0], 0);
        player.Cards.Changed.Listen(() => changes++);
        var reply = JsonText.Read<RewardResponseData>("""
            {"reward_object": {"card": [{"card_code": "C1", "level": 2, "amount": 8}], "loot_box": [{"loot_box_database_id": "L"}],
              "emote": ["?"]}}
            """)!;
        reply.Apply(player, data);
        var granted = (PlayerCard)reply.RewardObjects[0];
        Assert.Equal((3, false, 8, 1), (granted.RewardAmount, granted.IsNewReward, known.Amount, changes));
        Assert.True(player.LootBoxes.Has("L"));
        Assert.Equal(2, JsonText.Read<RewardResponseData>(JsonText.Write(reply))!.RewardObjects.Count);

        player.RemoveUnknown(data);
        Assert.Equal([known], player.Cards);
    }
}
