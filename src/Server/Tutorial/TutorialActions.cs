namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The player holds a rank above the first, or once did.</summary>
    [JsonPropertyName("has_ranked_up")] public bool HasRankedUp { get; set; }

    /// <summary>The tutorial sets whose fight has counted.</summary>
    [JsonPropertyName("fought_lessons")] public HashSet<string> FoughtLessons { get; init; } = [];

    /// <summary>
    /// The opponent of a lesson comes without a match, and its report may arrive after the set has finished. Each begun set counts once;
    /// false for a further report.
    /// </summary>
    public bool FightLesson(GameData data)
    {
        string[] begun =
        [
            .. data.TutorialCheckpoints.Where(step => step is { IsActive: true, AINumber: > 0 }).Select(step => step.Set!.Value)
                .Where(Data.TutorialCheckpoints.Has),
        ];
        // A report belongs to the latest lesson: the combat lesson sends none, and must not leave one over.
        return begun.Length > 0 ? FoughtLessons.Add(begun[^1]) : throw new Refused(ErrorCode.NotFound);
    }
}

sealed class CreateTutorialSetAction : GameAction<CreateTutorialSetRequest>
{
    protected override void Execute(CreateTutorialSetRequest request, Account player)
    {
        if (!GameData.TutorialCheckpoints.Any(step => step.Set?.Value == request.Set))
            throw new Refused(ErrorCode.NotFound);
        if (!player.Data.TutorialCheckpoints.Has(request.Set))
            player.Data.TutorialCheckpoints.Put(new PlayerTutorial { Set = TutorialSetType.FromString(request.Set)! });
    }
}

/// <summary>Checkpoints are saved in their order. The first save of one gives its gift, also into a full inventory.</summary>
sealed class SaveTutorialCheckpointAction : GameAction<SaveTutorialCheckpointRequest, SaveTutorialCheckpointModel>
{
    protected override SaveTutorialCheckpointModel Answer(SaveTutorialCheckpointRequest request, Account player)
    {
        var steps = Array.FindAll(GameData.TutorialCheckpoints, row => row.IsActive && row.Set?.Value == request.Set);
        if (player.Data.TutorialCheckpoints.Find(request.Set)?.FinishedCheckpoints is not { } saved
            || Array.Find(steps, row => row.Checkpoint?.Value == request.Checkpoint) is not { } step)
            throw new Refused(ErrorCode.NotFound);
        var reply = new SaveTutorialCheckpointModel { User = player.Data.User };
        if (saved.ContainsKey(request.Checkpoint))
            return reply;
        if (steps.TakeWhile(row => row != step).Any(row => !saved.ContainsKey(row.Checkpoint!.Value))
            || step.Checkpoint == TutorialCheckpoint.RankUpDialog && !player.HasRankedUp)
            throw new Refused(ErrorCode.BadRequest);

        saved[request.Checkpoint] = true;
        Report(player, new TutorialCheckpointSaved(request.Checkpoint));
        if (step.Checkpoint == TutorialCheckpoint.QuestStoryRewardComplete)
            OpenStarterBox(player, reply);
        return step.GiftID == "" ? reply : Grant(player, [new(RewardType.Equipment, step.GiftID, step.GiftAmount)], reply);
    }

    /// <summary>The next two tutorial sets need the contents of the box.</summary>
    void OpenStarterBox(Account player, SaveTutorialCheckpointModel reply)
    {
        if (player.Data.LootBoxes.FirstOrDefault(box => box.LootBoxGameDataID == GameData.GameConfig.TutorialQuestLootBoxID) is not { } box)
            return;
        reply.OpenedLootBoxID = box.LootBoxDatabaseID;
        Feature<LootBoxOpener>().Open(player, box.LootBoxDatabaseID, reply);
    }
}

/// <summary>Remembers the first rank-up, and checks that the content lets every set be finished.</summary>
sealed class TutorialFeature : ServerFeature
{
    public override void CatchUp(Account player) => player.HasRankedUp |= player.Data.User.GetPVPRank(GameData)?.Rank > 1;

    public override IEnumerable<string> CheckContent()
    {
        foreach (var step in GameData.TutorialCheckpoints.Where(step => step is { IsActive: true, Checkpoint.IsSubCheckpoint: true }))
            yield return $"tutorial_check_point: \"{step.Checkpoint}\" is a sub-checkpoint, never saved: its set would never finish";

        var config = GameData.GameConfig;
        var box = GameData.GetGameDataLootBoxByID(config.TutorialQuestLootBoxID)!;
        var contents = new LootBoxDraw(GameData, Chance, box, new() { PlayerLevel = 1, PVPRank = 1 }).Draw().ToArray();
        var quest = GameData.GetGameDataTutorialQuestByOrder(0)!;
        var gift = GameData.GetTutorialCheckpointDataByCheckPoint(TutorialCheckpoint.EquipmentEnhanceAddItems);
        var cards = GameData.Cards.Where(card => card.WeaponType == WeaponType.LongSword)
            .ToLookup(card => card.InitWeaponType != "", card => card.ID);
        var material = GameData.GetGameDataEquipmentById(config.EnhanceTutorialMaterialID)!;
        (bool Holds, string Need)[] needs =
        [
            (quest.ID == config.CombatTutorialQuestID, "combat_tutorial_quest_id to name the first quest"),
            (quest.LootBoxID == box.Id, "the first quest to give the tutorial's box"),
            (GameData.GetPlayerLevelByXP(quest.XPReward)?.PlayerLevel >= config.EnhanceTutorialPlayerLevel,
                "the first quest to bring enhance_tutorial_player_level"),
            (contents.Any(reward => cards[false].Contains(reward.ID)), "a new long sword card in its box"),
            (cards[true].Contains(config.CardEquipTutorialId), "card_equip_tutorial_id in the first long sword deck"),
            (contents.Any(reward => reward.ID == config.EnhanceTutorialArmorID), "enhance_tutorial_armor_id in its box"),
            (gift is { GiftAmount: > 0 } && gift.GiftID == material.ID && GameData.GetStartingLevel(material) == 1,
                "enhance_tutorial_material_id at level 1 as the gift of add_enhanceTutorialEquipment"),
        ];
        foreach (var (_, need) in needs.Where(need => !need.Holds))
            yield return $"The tutorial needs {need}";
    }
}
