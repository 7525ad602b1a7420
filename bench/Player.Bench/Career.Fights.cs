using Quenvar.Lirra.Match;

namespace Quenvar.Bench;

// Chooses and fights the next fight: the clan's boss fights and tournament matches, the campaign, and ranked matches for the rest of the
// evening.
sealed partial class Career
{
    /// <summary>The search, the introduction, the pauses between the rounds and the result.</summary>
    static readonly TimeSpan timeAroundFight = TimeSpan.FromSeconds(45);

    /// <summary>No fight begins with less than this left of the evening.</summary>
    static readonly TimeSpan shortestFight = TimeSpan.FromMinutes(2);

    const int TournamentFightsPerDay = 2, MaxCampaignFightsPerDay = 5;

    readonly Random random = new(seed);
    readonly IReadOnlyList<Move> moves = Move.ReadAll();
    int fightNumber = seed * 10_000, tournamentFights, campaignFights, campaignLosses;

    void BeginFights()
    {
        (tournamentFights, campaignFights, campaignLosses) = (0, 0, 0);
        RerollQuest();
    }

    bool TryFight()
    {
        if (TimeLeft < shortestFight)
            return false;
        if (!TryFightBoss() && !TryFightInTournament() && !TryFightInCampaign())
            FightRanked();
        return true;
    }

    /// <summary>Fights by the game's rules against the game's computer opponent.</summary>
    BattleResult Fight(string kind, MatchmakingUserData opponent, string? difficulty, Func<BattleSetup, BattleSetup>? configure = null,
        Action<MainGameplayManager>? follow = null)
    {
        var setup = new BattleSetup
        {
            Data = GameData, Moves = moves, Master = CreateFighter(Me), Slave = PlayerBattleData.Create(GameData, opponent),
        };
        var match = new SparringMatch(configure?.Invoke(setup) ?? setup, ++fightNumber, tactic,
            difficulty == null ? SparringMatch.SimplePlayer(skill: 50) : SparringMatch.Computer(difficulty));
        var result = new BattleResult();
        match.Gameplay.RoundEnded += (mine, _) => mine.AddTo(result);
        follow?.Invoke(match.Gameplay);
        match.Run();
        player.Wait(timeAroundFight + TimeSpan.FromSeconds(result.RoundsTime.Sum()));
        results.Add((kind, result.WinState == BattleWinState.Win));
        return result;
    }

    MatchmakingUserData Describe(AIEquipment row, int playerLevel, BossData? boss = null, bool isStory = false)
    {
        var level = row.GetLevel(playerLevel, GameData.MaxPlayerLevel, random);
        return new()
        {
            User = new() { Level = level }, Equipments = row.CreateEquipments(GameData, level, random),
            Cards = [.. row.Cards.Where(card => card.ID != "").Select(card => new PlayerCard(card.ID, card.Level))],
            AIBattleData = new(row, row.Name, 0)
            {
                BossData = boss, IsCampaignAI = isStory,
                Perks = [.. GameData.AIPerks.Where(perk => boss?.PerkIDs.Contains(perk.ID) == true)],
            },
        };
    }

    /// <summary>Chooses equipment and deck so that a quest or a challenge counts, if possible.</summary>
    void EquipFor(string? condition, string value)
    {
        var card = condition == ChallengeType.FinalHit.Value ? Data.Cards.Find(value) : null;
        var weapon = card?.GetGameData(GameData)!.WeaponType
            ?? (condition == ChallengeType.MustUse.Value ? WeaponType.Members!.FirstOrDefault(one => one.QuestObjective == value) : null);
        var banned = condition == ChallengeType.MustNotUse.Value
            ? CardType.Members!.FirstOrDefault(kind => kind.QuestObjective == value) : null;
        Equip(weapon != null && Data.HasWeapon(weapon, GameData) ? weapon : favourite, banned, card?.GameDataID ?? "");
    }

    /// <summary>Fights the computer opponent that a search finds on a server without other players.</summary>
    void FightRanked()
    {
        var quest = Data.Quests.Where(quest => !quest.IsCompleted(GameData)).Select(quest => quest.GetData(GameData)!)
            .FirstOrDefault(row => row.QuestObjectiveValue != "" && row.QuestObjective != null);
        EquipFor(quest?.QuestObjective?.Value, quest?.QuestObjectiveValue ?? "");
        var row = new AIMatchmaking(GameData, Data, Weapon, random).GetSameBracketAI(fallbackToRandomAI: true)!;
        var match = player.Ask(new StartAIMatchRequest(row.Name, 0, row.AINumber));
        player.Ask(new StartRoundRequest(match.RoomID));
        var result = Fight($"rank {player.Rank.Rank,2}", Describe(row, match.Level), row.AIDifficulty);
        player.Ask(new EndPVPMatchRequest(result) { IsAI = 1, RoomID = match.RoomID });
    }

    /// <summary>
    /// Fights the next chapter; after a defeat, one that was won before, for its open challenges, or completes one without a fight.
    /// </summary>
    bool TryFightInCampaign()
    {
        var open = EpisodeNodeData.CreateAll(GameData).SelectMany(episode => episode.AllChapters)
            .Where(chapter => chapter.IsOpen(Data) && chapter.Data.EnergyRequired <= User.GetTotalEnergy(GameData, Now)).ToArray();
        var next = campaignLosses == 0 ? open.FirstOrDefault(chapter => !chapter.IsCompleted(Data)) : null;
        if (next == null && open.Where(HasAllChallenges).MaxBy(chapter => chapter.Data.XpReward) is { } known)
        {
            player.Ask(new AutoCompletedCampaignBattleRequest(known.ChapterID, known.EpisodeNode.EpisodeID, Weapon));
            return true;
        }
        next ??= open.FirstOrDefault(chapter => chapter.IsCompleted(Data));
        if (next == null || campaignFights++ >= MaxCampaignFightsPerDay)
            return false;
        var challenge = next.IsCompleted(Data) ? next.Data.ChallengeIDs.Except(Data.CompletedChapters.Find(next.ChapterID)!.Challenges)
            .Select(GameData.GetCampaignChallengeDataByID).FirstOrDefault() : null;
        EquipFor(challenge?.ObjectiveType?.Value, challenge?.ObjectValue ?? "");
        player.Ask(new StartCampaignMatchRequest(next.ChapterID));
        var row = GameData.GetAIEquipmentData(next.Data.AINumber)!;
        arrivals.TryAdd(next.ChapterID, Me);
        var result = Fight("campaign", Describe(row, User.Level, isStory: true), row.AIDifficulty, setup => setup with { IsPVE = true });
        player.Ask(new EndCampaignMatchRequest(next.ChapterID, next.EpisodeNode.EpisodeID, Weapon, result));
        campaignLosses += result.WinState == BattleWinState.Win ? 0 : 1;
        return true;

        bool HasAllChallenges(ChapterNodeData chapter) =>
            Data.CompletedChapters.Find(chapter.ChapterID)?.HasChallengesCompleted(chapter.Data) == true;
    }
}
