/*
 * Builds the game data from the authored content and checks its references, its schedule, its
 * lookups and the texts made from it. The authored document is read once and shared, and At turns
 * it into the data of a given day, counted from a fixed first day. Other tests make small
 * documents or objects by hand, so that each expected value can be followed from the rows beside
 * it.
 */
using System.Globalization;
using System.Text;
using Quenvar.Json;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Numerics;

public class ContentTests
{
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "content");
    static readonly DateTime firstDay = new(2031, 3, 10, 0, 0, 0, DateTimeKind.Utc);
    static readonly GameDataDocument document = new(AuthoredContent.Read(content), firstDay);

    /// <summary>
    /// Takes noon of the day, and passes through the JSON text, so the reading is tested together
    /// with the building.
    /// </summary>
    static GameData At(int day) => JsonText.Read<GameData>(document.Build(firstDay.AddDays(day).AddHours(12)))!;

    [Fact]
    public void Every_reference_of_the_content_leads_somewhere() => Assert.Empty(ContentCheck.Run(content));

    [Fact]
    public void A_row_that_leads_nowhere_is_named_with_its_line()
    {
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            Directory.CreateDirectory(Path.Combine(folder.FullName, "data"));
            File.WriteAllText(Path.Combine(folder.FullName, "data/quests.json"), """
                {
                  "quests": [
                    {"quest_id": "Q-1", "loot_box_id": "LB-none", "quest_type_amount": 1},
                    {"quest_id": "Q-2", "quest_typ": 1, "quest_objective": "must_sing"}
                  ]
                }
                """);
            Directory.CreateDirectory(Path.Combine(folder.FullName, "look"));
            File.WriteAllText(Path.Combine(folder.FullName, "look/arenas.json"), "{}");
            var findings = ContentCheck.Run(folder.FullName);
            // One finding for the loot box that doesn't exist, one for the misspelt member and one
            // for the unknown objective. Only those of quests.json are counted, as the nearly
            // empty folder may give others. Q-2 stands on the fourth line of the file.
            Assert.Equal(3, findings.Count(finding => finding.StartsWith("quests.json(")));
            Assert.Contains("quests.json(4): quests Q-2: GameDataQuest has no member \"quest_typ\"", findings);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void Events_repeat_for_ever_under_fresh_ids()
    {
        var seen = new Dictionary<string, DateTime>();
        var modes = new HashSet<string>();
        // Looks in every 14 days, 15 times in all.
        for (var day = 0; day < 200; day += 14)
        {
            var data = At(day);
            var now = firstDay.AddDays(day).AddHours(12);
            // The end is not part of a season, so one may start at the very moment another ends
            // without both counting.
            Assert.Single(data.SeasonPassDataArray, season => season.StartDate <= now && now < season.EndDate);
            Assert.Contains(data.TournamentDataLiveOps, cup => cup.StartDate > now);
            Assert.Contains(data.DailyLoginCampaigns,
                login => login.CampaignType == DailyLoginRewardType.Monthly && login.IsActive(now, null));
            foreach (var cup in data.TournamentDataLiveOps)
            {
                // An id seen for the first time is stored and passes. Seen again it must have the
                // same start, so a later round of a cup can't reuse an old id.
                Assert.Equal(cup.StartDate, seen.TryAdd(cup.TournamentID, cup.StartDate) ? cup.StartDate : seen[cup.TournamentID]);
                modes.UnionWith(cup.SpecialModesID);
            }
        }
        // Over the whole time each special mode has its turn, and none appears that the document
        // doesn't define.
        Assert.Equal(document["tournament_special_mode_liveops"].Select(mode => mode.ID).Order(), modes.Order());
        Assert.True(seen.Count > 25);
    }

    [Fact]
    public void A_damaged_document_leaves_the_one_in_force()
    {
        var inForce = At(0);
        // An id of the wrong kind, missing sections and a null section all give back the very
        // object passed in. Both sections may be empty, though: then a new object comes, with a
        // highest level of 0.
        Assert.Same(inForce, GameData.Read(Encoding.UTF8.GetBytes("""{"cards":[{"id":{}}]}"""), inForce));
        Assert.Same(inForce, GameData.Read("{}"u8, inForce));
        Assert.Same(inForce, GameData.Read("""{"player_level":[],"card_shuffling":null}"""u8, inForce));
        Assert.Equal(0, GameData.Read("""{"player_level":[],"card_shuffling":[]}"""u8, inForce)!.MaxPlayerLevel);
        Assert.NotSame(inForce, GameData.Read(document.Build(firstDay), inForce));
    }

    [Fact]
    public void Thresholds_find_the_highest_row_that_is_reached()
    {
        // Level 3 stands before level 2 and rank 2 before rank 1, so the lookups can't simply take
        // the last row that fits.
        var data = new GameData
        {
            PlayerLevels =
            [
                new() { PlayerLevel = 1 }, new() { PlayerLevel = 3, MinimumExperienceRequired = 300 },
                new() { PlayerLevel = 2, MinimumExperienceRequired = 100 },
            ],
            PvpRanks = [new() { Rank = 2, PVPRatingRequire = 1000, PVPRatingDemotion = 900, PlayerLevelRequire = 10 }, new() { Rank = 1 }],
            EquipmentLevels = [.. new[] { 1, 2, 3, 5 }.Select(level => new GameDataEquipmentLevel { Level = level })],
            NpcLevels = [new() { Level = 1 }, new() { Level = 2, RequiredXp = 50 }],
        };
        Assert.Equal([1, 2, 3], new[] { 99, 100, 1000 }.Select(xp => data.GetPlayerLevelByXP(xp)!.PlayerLevel));
        // Rank 2 needs a rating of 1000 and level 10, so 1200 at level 5 stays at rank 1. With the
        // flag set, the demotion limit of 900 counts instead, and 950 is enough.
        Assert.Equal([1, 2, 1, 2], new[] { (1200, 5, false), (1200, 10, false), (950, 10, false), (950, 10, true) }
            .Select(player => data.GetPVPRankByRatingAndLevel(player.Item1, player.Item2, player.Item3)!.Rank));
        // Level 4 has no row. Without the flag the answer is null, and with it the next lower row,
        // 3.
        Assert.Null(data.GetEquipmentLevelByLevelAndRarity(Rarity.Common, 4, false));
        Assert.Equal([3, 5],
            new[] { 4, 5 }.Select(level => (int)data.GetEquipmentLevelByLevelAndRarity(Rarity.Common, level, true)!.Level));
        Assert.Equal([1, 2], new[] { 49, 50 }.Select(xp => (int)data.GetNpcLevelByXp(xp)));
    }

    [Fact]
    public void Descriptions_carry_their_numbers()
    {
        var english = CultureInfo.GetCultureInfo("en");
        var card = JsonText.Read<GameDataCard>("""{"param_a_base":"0.25","param_c_base":1500}""")!;
        // The parameters may be JSON text or numbers. 0.25 becomes 25%, and 1500 milliseconds
        // become 1.5 seconds. Names in braces that aren't known stay as they are.
        Assert.Equal("<color=[color]>25%</color> for <color=[color]>1.5</color> {x} {AB}",
            DescriptionProcessor.GetCardDescriptionAtLevel(card, 1, "{A,percent} for {C,second} {x} {AB}", english));

        var perk = JsonText.Read<GameDataEquipmentPerk>("""{"perk_rank":"Rare","min_value":0.1,"max_value":0.2,"minor_effect_1":"3"}""")!;
        // No rolled value is given, so the text shows the whole range from minimum to maximum.
        // With a value, as in the next case, it shows that one alone.
        Assert.Equal("<color=#9fc6ee>10-20%</color>, <color=#9fc6ee>3</color>",
            DescriptionProcessor.GetPerkDescription(perk, null, "{range,percent}, {minor_effect_1}", english));
        Assert.Equal("<color=#9fc6ee>0,5</color>",
            DescriptionProcessor.GetPerkDescription(perk, FP.Half, "{range}", CultureInfo.GetCultureInfo("de")));
        // The culture decides more than the decimal sign: German puts an en dash in the range and
        // a no-break space before the percent sign.
        Assert.Equal("<color=#9fc6ee>10\u201320\u00A0%</color>",
            DescriptionProcessor.GetPerkDescription(perk, null, "{range,percent}", CultureInfo.GetCultureInfo("de")));
        var bossPerk = JsonText.Read<GameDataAIPerk>("""{"perk_value":"0.3","perk_expiration_value":"3"}""")!;
        Assert.Equal("<color=red>30%</color> for <color=red>3</color> s",
            DescriptionProcessor.GetPerkDescription(bossPerk, "{perk_value,percent} for {perk_expiration_value} s", "red", english));
        var rule = new TournamentRuleLiveops { RuleID = "attack_hit", ScoreGiven = 1500, Param1 = "1.5" };
        // Param1 is read with a point whatever the culture, and only the output is German: a point
        // for thousands and a comma for decimals.
        Assert.Equal("1.500 1,5", rule.GetDescription(At(0), _ => "{value0} {value1}", CultureInfo.GetCultureInfo("de")));
    }

    [Fact]
    public void A_pattern_is_read_word_by_word()
    {
        var actions = new AIPattern { Pattern = "ca,fs3,d12,x,,CDS, ca" }.GetActions();
        // "x", the empty word and " ca" with its leading blank give no action, which leaves four
        // of the seven words.
        Assert.Equal(4, actions.Count);
        Assert.Equal((CardType.Attack, false), (Assert.IsType<AICardAction>(actions[0]).CardTypes[0], ((AICardAction)actions[0]).IsCombo));
        Assert.Equal(new AIWalkAction(true, true, 3, null), actions[1]);
        // The digits are read one by one, so d12 is a delay from 1 to 2, not of 12.
        Assert.Equal(new AIDelayAction(1, 2), actions[2]);
        Assert.True(Assert.IsType<AICardAction>(actions[3]).IsCombo);
    }
}
