namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The chapter whose battle is paid for and has not ended yet.</summary>
    public string? OpenChapter { get; set; }

    /// <summary>A chapter to which the player has come, paid with its energy.</summary>
    public CampaignChapterData EnterChapter(string id, GameData data, DateTime now)
    {
        var node = EpisodeNodeData.CreateAll(data).SelectMany(episode => episode.Chapters.Concat(episode.BranchChapters)).FirstOrDefault(chapter => chapter.ChapterID == id);
        if (node == null || node.EpisodeNode.IsLocked(Data) || !node.CanPlay(Data))
            throw new Refused(ErrorCode.NotFound, "The player has not come to this chapter");
        if (!Data.User.SpendEnergy(node.Data.EnergyRequired, data, now))
            throw new Refused(ErrorCode.BadRequest, "Not enough energy");
        return node.Data;
    }
}

sealed class StartCampaignBattleAction : GameAction<StartCampaignMatchRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(StartCampaignMatchRequest request, Account player)
    {
        MatchMaker.CheckPreset(player);
        player.OpenChapter = player.EnterChapter(request.ChapterID, GameData, Now).ChapterID;
        return new() { User = player.Data.User };
    }
}

/// <summary>Ends a battle of the campaign. A lost one has cost its energy, and that is all.</summary>
sealed class EndCampaignBattleAction : GameAction<EndCampaignMatchRequest, EndCampaignMatchData>
{
    protected override EndCampaignMatchData Answer(EndCampaignMatchRequest request, Account player)
    {
        // Each battle counts once.
        if (player.OpenChapter != request.ChapterID || GameData.GetCampaignChapterDataByID(request.ChapterID) is not { } chapter)
            throw new Refused(ErrorCode.NotFound, "This player has no such battle");
        player.OpenChapter = null;
        var reply = new EndCampaignMatchData { User = player.Data.User, DailyLoginRewards = [.. player.Data.DailyLoginRewards] };
        if (request.Result.WinState == BattleWinState.Win)
            Complete(chapter, request.Result, player, reply);
        reply.UnlockBackground = player.UnlockBackground(GameData);
        reply.CompletedChapters = [.. player.Data.CompletedChapters];
        return reply;
    }

    void Complete(CampaignChapterData chapter, BattleResult result, Account player, EndCampaignMatchData reply)
    {
        var chapters = player.Data.CompletedChapters;
        reply.IsFirstClear = !chapters.Has(chapter.ChapterID);
        if (reply.IsFirstClear)
            chapters.Add(new() { ChapterID = chapter.ChapterID });
        var completed = chapters.Find(chapter.ChapterID)!;
        var weapon = PresetRules.GetWeaponType(player.Data.User.ActivePreset);
        string[] fresh = [.. ChapterRewards.GetMetChallenges(GameData, chapter, result, weapon).Except(completed.Challenges)];
        completed.Challenges = [.. completed.Challenges, .. fresh];
        player.Grant(ChapterRewards.ForVictory(GameData, player, chapter, fresh, reply.IsFirstClear), reply, GameData);
    }
}

sealed class AutoCompletedCampaignBattleAction : GameAction<AutoCompletedCampaignBattleRequest, RewardResponseData>
{
    protected override RewardResponseData Answer(AutoCompletedCampaignBattleRequest request, Account player)
    {
        var chapter = player.EnterChapter(request.ChapterID, GameData, Now);
        if (player.Data.CompletedChapters.Find(chapter.ChapterID)?.HasChallengesCompleted(chapter) != true)
            throw new Refused(ErrorCode.BadRequest, "There is still something to do in this chapter");
        var reply = new RewardResponseData();
        player.Grant(ChapterRewards.ForVisit(GameData, player, chapter), reply, GameData);
        return reply;
    }
}
