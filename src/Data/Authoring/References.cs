using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Which members name rows of other tables, and whether those exist.</summary>
static class References
{
    const string Equipment = "equipment_weapon equipment_armor";
    const string Skins = "equipment_skin_weapon equipment_skin_armor";

    /// <summary>Table and members, and the tables of which one must have the row.</summary>
    static readonly (string Table, string Members, string Targets)[] references =
    [
        ("cards_configuration", "id", "cards"),
        ("equipment_weapon", "pool_id", "perk_pool"),
        ("equipment_weapon", "starting_rank", "equipment_starting_rank"),
        ("equipment_armor", "pool_id", "perk_pool"),
        ("equipment_armor", "starting_rank", "equipment_starting_rank"),
        ("equipment_skin_weapon", "preview_set", "equipment_skin_set"),
        ("equipment_skin_armor", "preview_set", "equipment_skin_set"),
        ("equipment_skin_set", "equipment_slot1 equipment_slot2 equipment_slot3 equipment_slot4 equipment_slot5", "equipment_skin_armor"),
        ("equipment_skin_set", "equipment_slot6_ls equipment_slot6_ss equipment_slot6_gw", "equipment_skin_weapon"),
        ("full_body_skin_set", "equipment_slot1 equipment_slot2 equipment_slot3 equipment_slot4 equipment_slot5",
            "equipment_full_body_skin"),
        ("perk_pool", "perk_pool", "equipment_perks"),
        ("equipment_perks", "card_id", "cards"),
        ("ai_equipment", "equipment_slot1 equipment_slot2 equipment_slot3 equipment_slot4 equipment_slot5 equipment_slot6",
            "ai_equipment_pool"),
        ("ai_equipment", "skin_slot1 skin_slot2 skin_slot3 skin_slot4 skin_slot5 skin_slot6", "ai_skin_pool"),
        ("ai_equipment", "card_deck_1 card_deck_2 card_deck_3 card_deck_4 card_deck_5 card_deck_6 card_deck_7 card_deck_8", "cards"),
        ("ai_equipment", "ai_selection_id", "ai_selection"),
        ("ai_equipment", "ai_difficulty", "ai_config"),
        ("ai_equipment_pool", "equipment_pool", Equipment),
        ("ai_skin_pool", "skin_pool", Skins),
        ("ai_config", "patterns", "ai_patterns"),
        ("ai_movesets", "cards", "cards"),
        ("ai_initiate_weight", "card_id", "cards"),
        ("ai_combo_weight", "card_id combo_card_id", "cards"),
        ("ai_counter_weight", "card_id counter_card_id", "cards"),
        ("autoplay_ai_pvp_rank", "pvp_rank", "pvp_ranks"),
        ("autoplay_ai_pvp_rank", "ai_difficulty", "ai_config"),
        ("pvp_ranks", "scene", "battle_scene"),
        ("pvp_ranks", "ai_difficulty", "ai_config"),
        ("boss_data", "ai_number", "ai_equipment"),
        ("boss_data", "extra_card_deck", "cards"),
        ("boss_data", "movesets", "ai_movesets"),
        ("boss_data", "perk_ids", "ai_perks"),
        ("tutorial_check_point", "ai_number", "ai_equipment"),
        ("tutorial_check_point", "gift_id", Equipment),
        ("campaign_mode_episode", "episode_levels", "campaign_mode_chapter"),
        ("campaign_mode_episode", "branch_ids", "campaign_mode_branch"),
        ("campaign_mode_episode", "bg_id", "bg_image"),
        ("campaign_mode_branch", "branching_from chapter_ids", "campaign_mode_chapter"),
        ("campaign_mode_chapter", "ai_number", "ai_equipment"),
        ("campaign_mode_chapter", "random_reward_pool", "campaign_reward_pool"),
        ("campaign_mode_chapter", "challenge_1_id challenge_2_id challenge_3_id", "campaign_mode_challenges"),
        ("quests", "loot_box_id", "loot_box"),
        ("sponsor_quests", "loot_box_id", "loot_box"),
        ("event_loot_box_campaign", "loot_box_id", "loot_box"),
        ("season_data", "season_reward_id", "season_reward"),
        ("season_data", "season_actions", "season_actions"),
        ("season_data", "emote_preview_set", "equipment_skin_set"),
        ("season_data", "unlock_premium_product_id unlock_premium_extra_product_id", "game_products"),
        ("season_reward", "season_level", "season_level"),
        ("daily_login_campaign", "rewards", "daily_login_rewards"),
        ("tournament_data_liveops", "rules", "tournament_rule_liveops"),
        ("tournament_data_liveops", "special_mode", "tournament_special_mode_liveops"),
        ("tournament_data_liveops", "clan_reward", "tournament_clan_reward_liveops"),
        ("tournament_data_liveops", "player_reward", "tournament_player_reward_liveops"),
        ("tournament_rule_liveops", "rule_id", "tournament_rule"),
        ("tournament_special_mode_liveops", "special_mode_id", "tournament_special_mode"),
        ("tournament_clan_reward_liveops", "skin_set_reward", "equipment_skin_set"),
        ("tournament_player_reward_liveops", "skin_set_reward", "equipment_skin_set"),
        ("boss_event_liveops", "boss_set", "boss_event_set_liveops"),
        ("boss_event_liveops", "clan_reward", "boss_event_reward_liveops"),
        ("boss_event_set_liveops", "boss_1 boss_2 boss_3", "boss_data"),
        ("boss_event_reward_liveops", "skin_set_reward", $"equipment_skin_set {Skins}"),
        ("skin_set_shop", "reward", $"{Skins} full_body_skin_set"),
        ("face_shop", "reward", "equipment_skin_armor"),
        ("news", "user_segment", "user_segment"),
        ("game_products", "user_segment", "user_segment"),
        ("event_loot_box_campaign", "user_segment", "user_segment"),
        ("game_config", "init_skin", Skins),
        ("game_config", "ai_emote", "emote"),
        ("game_config", "ai_intro_banner default_intro_banner", "intro_banner"),
        ("game_config", "default_ls_preview default_ss_preview default_gw_preview", "equipment_weapon"),
        ("game_config", "combat_tutorial_quest_id", "quests"),
        ("game_config", "combat_tutorial_special_card_id card_upgrade_tutorial_id card_equip_tutorial_id", "cards"),
        ("game_config", "tutorial_quest_loot_box_id", "loot_box"),
        ("game_config", "enhance_tutorial_armor_id enhance_tutorial_material_id", "equipment_armor"),
        ("game_config", "autoplay_stage_require login_campaign_unlock", "campaign_mode_chapter"),
    ];

    /// <summary>The tables that hold the rewards of a kind; amounts have none.</summary>
    static readonly Dictionary<RewardType, string> rewards = new()
    {
        [RewardType.LootBox] = "loot_box", [RewardType.Skin] = Skins, [RewardType.FullBodySkinSet] = "full_body_skin_set",
        [RewardType.IntroBanner] = "intro_banner", [RewardType.ChatBubble] = "chat_bubble", [RewardType.BackgroundImage] = "bg_image",
        [RewardType.Emote] = "emote", [RewardType.Emoticon] = "emoticon", [RewardType.Equipment] = Equipment, [RewardType.Card] = "cards",
        [RewardType.XpBoost] = "xp_boost",
    };

    public static IEnumerable<string> Check(GameDataDocument document)
    {
        var ids = RecordForm.Tables.Keys.ToDictionary(table => table, table => document[table].Select(row => row.ID).ToHashSet());

        foreach (var (table, members, targets) in references)
            foreach (var row in document[table])
                foreach (var member in members.Split(' '))
                    foreach (var id in Named(row.Values[member]))
                        if (!Exists(targets, id))
                            yield return $"{row}: {member} names \"{id}\", which is in none of: {targets}";

        foreach (var row in RecordForm.Tables.Keys.SelectMany(table => document[table]))
            foreach (var (member, value) in row.Values)
                if (IsRewardType(member) && value is JsonValue && value.ToString() is { Length: > 0 } kind
                    && RewardType.FromString(kind) is { } type && rewards.TryGetValue(type, out var targets))
                {
                    var id = row.Values[member == "reward" ? "reward_id" : member.Replace("_type", "_id")]?.ToString() ?? "";
                    // Without an id the server draws one of a category or of a rarity.
                    var isDrawn = row.Values.Any(other => other.Key.EndsWith("reward_category")
                        || other.Key == "reward_type_id" && other.Value?.ToString() != "");
                    if (id == "" ? !isDrawn : !Exists(targets, id))
                        yield return $"{row}: the {kind} \"{id}\" is in none of: {targets}";
                }

        bool Exists(string targets, string id) => targets.Split(' ').Any(target => ids[target].Contains(id));
    }

    static bool IsRewardType(string member) => member is "reward" or "item_type" || member.EndsWith("reward_type");

    /// <summary>The ids in a value: one, a list of them, "id:number" pairs, or objects that have one.</summary>
    static IEnumerable<string> Named(JsonNode? value) => value switch
    {
        null => [],
        JsonArray list => list.SelectMany(Named),
        JsonObject item => Named(item["id"]),
        _ => value.ToString().Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(text => text.Split(':')[0]).Where(id => id != "0"),
    };
}
