namespace Quenvar.Lirra.Server;

/// <summary>Calculates how one deed advances each kind of objective of quests and achievements.</summary>
/// <param name="deed">Null counts only what the account shows already.</param>
/// <param name="streakBefore">Wins of the current streak that do not count, because the quest was given after them.</param>
sealed class Objectives(Account player, Deed? deed, GameData data, BaseGameDataQuest? quest = null, int streakBefore = 0)
{
    public const string WinStreak = "win_streak", CompleteDaily = "complete_daily";

    // A game reports its own figures, so they are cut to what three rounds can hold.
    const int MaxHits = 300, MaxKnockdowns = 45, MaxDefenses = 300;

    /// <summary>Kinds whose progress is the sum of what the deeds add.</summary>
    static readonly Dictionary<string, Func<Objectives, int>> sums = new()
    {
        ["play_battle"] = it => One(it.Fight != null),
        ["win_battle"] = it => One(it.Fight is { IsWin: true }),
        ["win_pvp"] = it => One(it.Fight is { IsWin: true, Kind: not MatchKind.Campaign }),
        ["win_campaign"] = it => One(it.Fight is { IsWin: true, Kind: MatchKind.Campaign } || it.Deed is ChapterAutoCompleted),
        ["win_round"] = it => it.WonRounds.Count(it.IsInTime),
        ["flawless_round"] = it => it.WonRounds.Count(round => it.Fight!.Result.RoundsFlawless.ElementAtOrDefault(round) == 1),
        ["attack_hit"] = it => it.Figure(result => result.Hits, MaxHits),
        ["knockdown"] = it => it.Figure(result => result.Knockdowns, MaxKnockdowns),
        ["defense_success"] = it => it.Figure(result => (long)result.SuccessBlock + result.SuccessParry + result.SuccessDodge, MaxDefenses),
        ["combat_tutorial"] = it => One(it.Fight is { IsWin: true } || it.Deed is TutorialCheckpointSaved("complete_combatTutorial")),
        ["friendly_battle"] = it => One(it.Deed is MatchEnded { Kind: MatchKind.Friendly, HasLeft: false }),
        ["boss_damage"] = it => (it.Deed as BossDamaged)?.Damage ?? 0,
        ["spend_energy"] = it => (it.Deed as EnergySpent)?.Amount ?? 0,
        ["donate_card"] = it => (it.Deed as CardsDonated)?.Amount ?? 0,
        ["equip_card"] = it => One(it.Deed is DeckSaved { AddedCards: > 0 } || it.HasLearned(TutorialSetType.CardChange)),
        ["upgrade_card"] = it => One(it.Deed is CardUpgraded),
        ["enhance_equipment"] = it =>
            One(it.Deed is EquipmentEnhanced(var piece) && it.IsInSlot(piece) || it.HasLearned(TutorialSetType.EnhanceEquipment)),
        ["upgrade_any"] = it => One(it.Deed is CardUpgraded or EquipmentEnhanced or EquipmentOvercharged),
        ["collect_equipment"] = it => it.Deed is RewardGranted(var reward) && reward.Type == RewardType.Equipment ? reward.Amount : 0,
    };

    /// <summary>Kinds whose progress is the best value that the account has shown.</summary>
    static readonly Dictionary<string, Func<Objectives, int>> bests = new()
    {
        [WinStreak] = it => it.Streak,
        ["reach_rank"] = it => it.Player.User.GetPVPRank(it.Data)?.Rank ?? 0,
        ["collect_card"] = it => it.Player.Cards.Count,
        ["complete_chapter"] = it => it.Player.CompletedChapters.Count,
        [CompleteDaily] = it => it.Player.DailyQuests
            .Count(daily => daily.IsCompleted(it.Data) && daily.GetGameData(it.Data)?.QuestTypeValue != CompleteDaily),
    };

    public static bool IsCounted(string kind) => sums.ContainsKey(kind) || bests.ContainsKey(kind);

    /// <summary>Whether a match counts as a fight: friendly and custom matches do not.</summary>
    public static bool IsFight(MatchEnded match) => match.Kind is MatchKind.Ranked or MatchKind.Tournament or MatchKind.Campaign;

    /// <summary>The progress after the deed. It never falls.</summary>
    public int Advance(string kind, int progress) =>
        sums.TryGetValue(kind, out var added) ? (int)Math.Min((long)progress + Math.Max(0, added(this)), int.MaxValue)
        : bests.TryGetValue(kind, out var value) ? Math.Max(progress, value(this))
        : progress;

    /// <summary>The progress of the quest after the deed, which stops at its amount.</summary>
    public int AdvanceQuest(int progress) => Math.Min(Advance(quest!.QuestTypeValue, progress), quest.QuestTypeAmount);

    Deed? Deed => deed;
    PlayerData Player => player.Data;
    GameData Data => data;
    int Streak => player.WinStreak - streakBefore;

    /// <summary>The deed, if it is a fight that was not left and meets the quest's extra condition.</summary>
    MatchEnded? Fight => deed is MatchEnded { HasLeft: false } match && IsFight(match) && MeetsCondition(match.Result) ? match : null;

    /// <summary>Whether a tutorial quest is given after the tutorial set on the same thing, and so is already done.</summary>
    bool HasLearned(TutorialSetType set) =>
        deed == null && quest is GameDataQuest { QuestType: var type } && type == QuestType.Event
        && Player.IsTutorialSetFinished(set, data);

    IEnumerable<int> WonRounds => (Fight?.Result.RoundResults ?? []).Take(StoredMatch.MaxRounds).Index()
        .Where(round => round.Item == BattleWinState.Win).Select(round => round.Index);

    int Figure(Func<BattleResult, long> read, int max) => Fight is { } fight ? (int)Math.Clamp(read(fight.Result), 0, max) : 0;

    static int One(bool happened) => happened ? 1 : 0;

    bool MeetsCondition(BattleResult result)
    {
        var condition = quest?.QuestObjective;
        var value = quest?.QuestObjectiveValue ?? "";
        var weapon = PresetRules.GetWeaponType(Player.User.ActivePreset);
        return condition == QuestObjective.MustUse ? result.HasUsed(value, weapon, data)
            : condition == QuestObjective.MustNotUse ? !result.HasUsed(value, weapon, data)
            : condition != QuestObjective.FinalHit || result.FinalHitCards.LastOrDefault() == value;
    }

    /// <summary>A quest may count one slot only.</summary>
    bool IsInSlot(PlayerEquipment piece) => quest?.QuestObjective != QuestObjective.MustUse
        || piece.GetGameData(data)?.SlotID == QuestEquipmentSlot.FromEquipmentSlotString(quest.QuestObjectiveValue)?.EquipmentSlotType;

    bool IsInTime(int round) => quest?.QuestObjective != QuestObjective.WithIn
        || int.TryParse(quest.QuestObjectiveAmount, out var seconds) && Fight!.Result.RoundsTime is var times
        && round < times.Count && times[round] <= seconds;
}
