using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Campaign;

/// <summary>Describes a chapter's challenges for the chapter detail and the battle result.</summary>
static class ChapterChallenges
{
    public static ChallengeInfo[] Describe(CampaignChapterData chapter)
    {
        var completed = CurrentPlayer.Data.CompletedChapters.Find(chapter.ChapterID);
        return
        [
            .. from challenge in chapter.ChallengeIDs.Select(GameData.Current.GetCampaignChallengeDataByID).OfType<CampaignChallengeData>()
               select new ChallengeInfo(challenge.Description.Get(), completed?.Challenges.Contains(challenge.ChallengeID) == true)
               {
                   Reward = challenge.GetRewardData(), Card = GetCard(challenge), IsChapterCompleted = completed != null,
               },
        ];
    }

    static GameDataCard? GetCard(CampaignChallengeData challenge) =>
        challenge.ObjectiveType == ChallengeType.MustUse || challenge.ObjectiveType == ChallengeType.FinalHit
            ? GameData.Current.GetGameDataCardById(challenge.ObjectValue) : null;
}
