/*
 * Runs campaign battles from payment to reward. Starting one checks the chapter, takes its energy
 * and stores its id in OpenChapter; ending one must name that same id before anything is granted.
 * A win records the chapter and its newly met challenges in the player's data, then grants what
 * ChapterRewards returns. Auto-completion skips the battle: it costs the same energy, gives only
 * the repeatable rewards and leaves OpenChapter alone.
 */
namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The chapter whose battle is paid for and has not ended yet.</summary>
    [JsonPropertyName("open_chapter")] public string? OpenChapter { get; set; }

    /// <summary>Refuses an unknown chapter, and one that is not open to the player.</summary>
    public CampaignChapterData GetPlayableChapter(string id, GameData data)
    {
        var node = EpisodeNodeData.CreateAll(data).SelectMany(episode => episode.AllChapters)
            .FirstOrDefault(chapter => chapter.ChapterID == id);
        // An unknown id leaves the node null and gets the same NotFound as a closed chapter.
        return node?.IsOpen(Data) == true ? node.Data : throw new Refused(ErrorCode.NotFound);
    }
}

sealed class StartCampaignBattleAction : GameAction<StartCampaignMatchRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(StartCampaignMatchRequest request, Account player)
    {
        MatchMaker.CheckPreset(player, GameData);
        var chapter = player.GetPlayableChapter(request.ChapterID, GameData);
        SpendEnergy(player, chapter.EnergyRequired);
        // Holds one chapter only, so a second start replaces the first, whose energy stays spent.
        player.OpenChapter = chapter.ChapterID;
        return new() { User = player.Data.User };
    }
}

/// <summary>Ends a battle of the campaign. A lost one gives nothing, and its energy is not returned.</summary>
sealed class EndCampaignBattleAction : GameAction<EndCampaignMatchRequest, EndCampaignMatchData>
{
    protected override EndCampaignMatchData Answer(EndCampaignMatchRequest request, Account player)
    {
        // Each battle counts once.
        if (player.OpenChapter != request.ChapterID || GameData.GetCampaignChapterDataByID(request.ChapterID) is not { } chapter)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        // Cleared whatever the result, so a lost battle also uses up its start.
        player.OpenChapter = null;
        var reply = new EndCampaignMatchData { User = player.Data.User, DailyLoginRewards = [.. player.Data.DailyLoginRewards] };
        if (request.Result.WinState == BattleWinState.Win)
            Complete(chapter, request.Result, player, reply);
        Report(player, new MatchEnded(MatchKind.Campaign, request.Result.WinState, request.Result));
        reply.UnlockBackground = player.UnlockBackground(GameData);
        reply.CompletedChapters = [.. player.Data.CompletedChapters];
        return reply;
    }

    void Complete(CampaignChapterData chapter, BattleResult result, Account player, EndCampaignMatchData reply)
    {
        var chapters = player.Data.CompletedChapters;
        // Must be read before the chapter is added below, or no win would count as the first.
        reply.IsFirstClear = !chapters.Has(chapter.ChapterID);
        if (reply.IsFirstClear)
            chapters.Add(new() { ChapterID = chapter.ChapterID });
        var completed = chapters.Find(chapter.ChapterID)!;
        var weapon = PresetRules.GetWeaponType(player.Data.User.ActivePreset);
        // Leaves out challenges completed earlier: with A done before and A and B met now, only B
        // is rewarded and appended.
        string[] fresh = [.. ChapterRewards.GetMetChallenges(GameData, chapter, result, weapon).Except(completed.Challenges)];
        completed.Challenges = [.. completed.Challenges, .. fresh];
        Grant(player, Feature<ChapterRewards>().ForVictory(player, chapter, fresh, reply.IsFirstClear), reply);
    }
}

sealed class AutoCompletedCampaignBattleAction : GameAction<AutoCompletedCampaignBattleRequest, RewardResponseData>
{
    protected override RewardResponseData Answer(AutoCompletedCampaignBattleRequest request, Account player)
    {
        var chapter = player.GetPlayableChapter(request.ChapterID, GameData);
        // A chapter that was never completed has no entry, so the lookup gives null and is refused
        // too. This comes before the energy is spent.
        if (player.Data.CompletedChapters.Find(chapter.ChapterID)?.HasChallengesCompleted(chapter) != true)
            throw new Refused(ErrorCode.BadRequest);
        SpendEnergy(player, chapter.EnergyRequired);
        Report(player, new ChapterAutoCompleted(chapter.ChapterID));
        return Grant(player, Feature<ChapterRewards>().ForVisit(player, chapter), new RewardResponseData());
    }
}
