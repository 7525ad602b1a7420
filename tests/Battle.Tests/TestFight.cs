/*
 * Builds the fixed world in which the battle tests run: one set of game data, one list of moves,
 * and helpers that turn them into a running match. A test usually goes from Setup through Start to
 * a MainGameplayManager, then places the fighters with Meet, plays cards with Play and lets time
 * pass with Step. Tests that must act before the round begins build the manager themselves and
 * make the same calls in the same order. Data and Moves are created once and shared, so a test
 * that needs other values has to copy them instead of changing them in place.
 */
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Numerics;

/// <summary>Small game data for tests, so that changes to the real content do not affect them.</summary>
static class TestFight
{
    /// <summary>
    /// Cards and moves have to agree. A card's attack_type, defense_type or support_type is the
    /// Action of an entry in Moves, and lists such as get_hit_type and poise_damage hold one value
    /// per hit: B-Flurry has three and its move three Hits, D-Stab two and two. The shuffling
    /// chances add up to 100 on Common and Rare, the two rarities that the cards here use. Tests
    /// rely on the ids and on the order of equipment_perks. An exception while this is read appears
    /// as a TypeInitializationException in the tests that touch the class.
    /// </summary>
    public static GameData Data { get; } = JsonText.Read<GameData>("""
        {
          "player_level": [{"player_level": 1, "HP": 1000}],
          "ai_equipment": [{"ai_number": 7, "able_to_kill": true, "is_custom_stats": true, "ai_hp": 900, "ai_atk": 90, "ai_def": 60}],
          "card_shuffling": [{"rarity": "Common", "chance": "60"}, {"rarity": "Uncommon", "chance": "0"},
            {"rarity": "Rare", "chance": "40"}, {"rarity": "Legendary", "chance": "0"}],
          "game_config": {"max_stamina": "10", "overtime_duration": "30", "overtime_hp_reduction": "0.1", "shuffled_turns": 3,
            "queued_turns": 2, "init_cards": 4,
            "get_in_range": "0.9", "combo_reduction_time": "1.5", "combo_reduction_percents": "0.1,0.2", "poise_refill_duration": "5",
              "poise_recover_delay": "6", "init_skin": "[]"},
          "game_config_liveops": {"start_stamina": "5", "stamina_ratio": "1.5", "stamina_attack_ratio": "1", "round_duration": "60",
            "overtime_stamina_ratio": "2",
            "default_range": "1.8", "max_range": "4", "base_damage_min": "0.015625", "base_damage_max": "0.125",
              "knockdown_duration": "900"},
          "cards": [
            {"id": "A-Cut", "cards_type": "Attack", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "2",
              "param_a_base": "1", "init_card": "ls"},
            {"id": "B-Flurry", "cards_type": "Attack", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "3",
              "param_a_base": "0.5", "init_card": "ls"},
            {"id": "C-Sweep", "cards_type": "Attack", "weapon_class": "Long Sword", "rarity": "Rare", "stamina_cost": "3",
              "param_a_base": "1", "init_card": "ls"},
            {"id": "D-Stab", "cards_type": "Attack", "weapon_class": "Long Sword", "rarity": "Rare", "stamina_cost": "3",
              "param_a_base": "0.6", "param_g_base": "0.1", "param_h_base": "500", "param_i_base": "2000", "init_card": "ls"},
            {"id": "E-Block", "cards_type": "Defense", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "1",
              "param_a_base": "0.5", "param_b_base": "650", "init_card": "ls"},
            {"id": "F-Parry", "cards_type": "Defense", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "1",
              "param_b_base": "420", "init_card": "ls"},
            {"id": "G-Dodge", "cards_type": "Defense", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "1",
              "param_c_base": "0.4", "init_card": "ls"},
            {"id": "H-Aid", "cards_type": "Support", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "3",
              "param_a_base": "0.04", "param_b_base": "400", "param_c_base": "1700", "init_card": "ls"},
            {"id": "I-Retreat", "cards_type": "Defense", "weapon_class": "Long Sword", "rarity": "Common", "stamina_cost": "1",
              "param_f_base": "400", "param_g_base": "0.05", "param_h_base": "1000"}
          ],
          "cards_configuration": [
            {"id": "A-Cut", "walk_toward_enemy": true, "attack_type": "FullSlow", "dodgeable": true, "stoppable": true,
              "get_hit_type": "light", "poise_damage": "1", "get_hit_distance": "1"},
            {"id": "B-Flurry", "walk_toward_enemy": true, "attack_type": "Flurry", "dodgeable": true, "stoppable": true,
              "get_hit_type": "light,light,medium", "poise_damage": "2,2,2", "get_hit_distance": "1,1,1"},
            {"id": "C-Sweep", "walk_toward_enemy": true, "attack_type": "Sweep", "break_defense_type": "block", "stoppable": true,
              "get_hit_type": "knockdown", "poise_damage": "2", "get_hit_distance": "1"},
            {"id": "D-Stab", "walk_toward_enemy": true, "attack_type": "Stab", "dodgeable": true, "stoppable": true,
              "get_hit_type": "stab,medium", "poise_damage": "2,2", "get_hit_distance": "1,1", "on_hit_effect": "enemy_curse"},
            {"id": "E-Block", "defense_type": "Block", "defense_category": "block"},
            {"id": "F-Parry", "defense_type": "Parry", "defense_category": "parry"},
            {"id": "G-Dodge", "defense_type": "Dodge", "defense_category": "dodge"},
            {"id": "H-Aid", "support_type": "FirstAid", "initial_effect": "heal_while_casting", "post_action_effects1": "clear_status"},
            {"id": "I-Retreat", "defense_type": "CreateDistance", "defense_category": "step_back"}
          ],
          "ai_patterns": [{"id": "plain", "pattern": "ca"}],
          "ai_config": [
            {"ai_difficulty": "Guard", "hand_depth": 3, "def_success_rate": 1, "counter_card_types": "Defense",
              "player_idle_timeout_min": 1, "approach_min": 1, "back_movement_length_min": 1.2},
            {"ai_difficulty": "Late", "hand_depth": 3, "def_success_rate": 0.01, "counter_card_types": "Defense",
              "player_idle_timeout_min": 1, "approach_min": 1, "back_movement_length_min": 1.2}
          ],
          "tournament_rule": [{"rule_id": "use_multiple_hit_attack", "rule_setting": "use_multiple_hit_attack"},
            {"rule_id": "win_flawless_round", "rule_setting": "win_flawless_round"},
            {"rule_id": "attack_hit", "rule_setting": "attack_hit"}, {"rule_id": "attack_hit_weapon", "rule_setting": "attack_hit_weapon"},
            {"rule_id": "use_knockdown_attack", "rule_setting": "use_knockdown_attack"}],
          "tournament_special_mode": [{"special_mode_id": "extra_stamina_cost", "special_setting": "extra_stamina_cost"},
            {"special_mode_id": "reduce_card_stamina_attack_card", "special_setting": "reduce_card_stamina_attack_card"},
            {"special_mode_id": "attack_type_damage_multiplier", "special_setting": "attack_type_damage_multiplier"},
            {"special_mode_id": "reduce_hp_at_interval", "special_setting": "reduce_hp_at_interval"}],
          "equipment_perks": [{"id": "strong", "perk_condition": "on_start", "perk_expiration": "never", "perk_effect": "increase_damage"}]
        }
        """)!;

    /// <summary>
    /// Times are in milliseconds and a fight advances 20 ms per step, so the hit of FullSlow at 340
    /// falls about 17 steps into the move. Hits and Active lie within Length, and a negative Step
    /// carries the fighter backwards. The query adds one GetHit move for each HitStrength name
    /// except None, so a new strength gets its move without an edit here; names that begin with
    /// Knock last 500, the others 600.
    /// </summary>
    public static Move[] Moves { get; } =
    [
        new() { Action = "Idle", Length = 1600, Loops = true },
        new() { Action = "WalkForward", Length = 680, Step = 1.5m, Loops = true },
        new() { Action = "WalkBackward", Length = 680, Step = -1.3m, Loops = true },
        new() { Action = "Stun", Length = 1200, Loops = true },
        new() { Action = "OffBalance", Length = 950, Step = -0.3m },
        .. from strength in Enum.GetNames<HitStrength>()
           where strength != "None"
           select new Move { Action = "GetHit", Strength = strength, Length = strength.StartsWith("Knock") ? 500 : 600, Step = -0.3m },
        new() { Action = "FullSlow", Length = 680, Hits = [340], Range = 1.45m, Direction = "Right", Step = 0.35m },
        new() { Action = "Flurry", Length = 1120, Hits = [400, 570, 740], Range = 1.4m, Direction = "Left", Step = 0.45m },
        new() { Action = "Sweep", Length = 1060, Hits = [600], Range = 1.5m, Direction = "Down", Step = 0.25m },
        new() { Action = "Stab", Length = 1250, Hits = [480, 900], Range = 1.6m, Direction = "Middle", Step = 0.4m, Kick = 900 },
        new() { Action = "StabFail", Length = 600 },
        new() { Action = "Block", Length = 850, Active = [80, 730], Loops = true },
        new() { Action = "Parry", Length = 820, Active = [70, 490], Midpoint = 280 },
        new() { Action = "Dodge", Length = 720, Active = [60, 360] },
        new() { Action = "CreateDistance", Length = 800, Step = -1.5m },
        new() { Action = "FirstAid", Length = 1500, Activate = 1500 },
    ];

    /// <summary>
    /// Only the stats are replaced; the cards and the weapon remain what SparringMatch gives a Long
    /// Sword fighter from this data.
    /// </summary>
    public static PlayerBattleData Fighter(PlayerStats stats) =>
        SparringMatch.CreateFighter(Data, WeaponType.LongSword) with { Stats = stats };

    /// <summary>
    /// The first figure is the health: tests expect 1000 before any loss and 600 after losing 0.4
    /// of it.
    /// </summary>
    public static PlayerBattleData Fighter() => Fighter(new(1000, 100, 60, 4));

    /// <summary>
    /// Each omitted side gets its own call of Fighter, so two default fighters are equally strong
    /// but separate objects, while Data and Moves are the same instances in all setups.
    /// </summary>
    public static BattleSetup Setup(PlayerBattleData? master = null, PlayerBattleData? slave = null) =>
        new() { Data = Data, Moves = Moves, Master = master ?? Fighter(), Slave = slave ?? Fighter() };

    /// <summary>A round that has just begun.</summary>
    public static MainGameplayManager Start(BattleSetup? setup = null, int seed = 1)
    {
        var gameplay = new MainGameplayManager(setup ?? Setup());
        // The seeds are set before InitRound, so that what the round draws at random repeats from
        // its very beginning. One number feeds all three.
        gameplay.SetSeed(seed, seed, seed);
        gameplay.InitRound();
        // InitRound alone leaves the round waiting. Steps made before this signal are waiting time
        // and must not change the outcome, which Perks_do_not_age_before_the_round checks.
        gameplay.SendStartRoundSignal();
        return gameplay;
    }

    public static void Step(this MainGameplayManager gameplay, int steps = 1)
    {
        // Fifty steps make a second. The loop does not look at IsRoundActive, and a count of zero
        // or less does nothing.
        for (var i = 0; i < steps; i++)
            gameplay.FixedStep();
    }

    /// <summary>Puts the fighters so close that every blow reaches.</summary>
    public static void Meet(this MainGameplayManager gameplay)
    {
        // The fighters stand at -0.5 and 0.5 on the Z axis, a distance of 1, while the shortest
        // Range among the attacks in Moves is 1.4.
        gameplay.Master.AnimationController.Transform.LocalPosition = new(0, 0, -FP.Half);
        gameplay.Slave.AnimationController.Transform.LocalPosition = new(0, 0, FP.Half);
    }

    /// <summary>Plays a card whatever the hand holds.</summary>
    public static void Play(this PlayerController player, string id) =>
        player.PlayerBattleState.OnCardInput(PutOnHand(player, id));

    /// <summary>
    /// Draws until the wanted card is on the hand. The id is a battle ID, in which a second copy of
    /// a card carries a suffix, as in A-Cut_1. It must belong to the player's deck, or the loop
    /// never ends.
    /// </summary>
    static PlayerBattleCard PutOnHand(PlayerController player, string id)
    {
        while (!player.Deck.IsCardOnHand(id))
        {
            player.Deck.GenerateNextCard();
            // A card that did not help makes room for the next draw. It is reported as used to the
            // deck alone, not played through PlayerBattleState as the wanted card is.
            if (!player.Deck.IsCardOnHand(id))
                player.Deck.OnUsedCard(player.Deck.HandCards[0]);
        }
        // The loop ends only once the id is on the hand, which is why null is ruled out here.
        return player.Deck.GetCardByBattleID(id)!;
    }
}
