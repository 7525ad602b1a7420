/*
 * Hands out achievements, counts a player's deeds toward them and pays them when they are claimed.
 * GiveMissing starts the slots of which the player has nothing, and Count raises the progress of
 * unclaimed records and pushes each change to the client. A claim marks the record, grants its
 * reward and passes the next level of the slot to Give.
 */
namespace Quenvar.Lirra.Server;

/// <summary>A player holds the lowest unclaimed level of each slot. Its progress counts on beyond the goal.</summary>
sealed class AchievementRules : ServerFeature
{
    /// <summary>Gives the first level of each slot in which the player has none, also of slots that newer game data adds.</summary>
    public void GiveMissing(Account player)
    {
        // Claimed records stay in the list and count as held here, so a slot whose last level has
        // been claimed is not started again.
        foreach (var slot in GameData.Achievements.GroupBy(row => row.SlotNo))
            if (!slot.Any(row => player.Data.Achievements.Has(row.AchievementId)))
                Give(player, slot.MinBy(row => row.AchievementLevel)!, progress: 0);
    }

    public PlayerAchievement Give(Account player, GameDataAchievement row, int progress)
    {
        var given = new PlayerAchievement
        {
            PlayerID = player.ID, AchievementId = row.AchievementId, AchievementProgress = progress, CreatedAt = Now.ToString("O"),
        };
        player.Data.Achievements.Add(given);
        return given;
    }

    public void Count(Account player, Deed deed)
    {
        var objectives = new Objectives(player, deed, GameData);
        foreach (var held in player.Data.Achievements.Where(held => !held.IsClaimed))
        {
            // A record without a row in the game data is passed over and keeps its progress.
            if (held.GetAchievementGameData(GameData) is not { } row)
                continue;
            var progress = objectives.Advance(row.AchievementObjective, held.AchievementProgress);
            if (progress == held.AchievementProgress)
                continue;
            held.AchievementProgress = progress;
            var update = new AchievementProgressionResponse { AchievementUpdated = new(row.AchievementId, row.SlotNo, progress) };
            Push(player, AchievementProgressionResponse.ActionName, update);
        }
    }
}

sealed class ClaimAchievementAction : GameAction<ClaimAchievement, ClaimAchievementResult>
{
    protected override ClaimAchievementResult Answer(ClaimAchievement request, Account player)
    {
        // An unknown, an already claimed and an uncompleted achievement are refused alike, before
        // anything has changed.
        if (player.Data.Achievements.Find(request.AchievementID) is not { IsClaimed: false } held || !held.IsCompleted(GameData))
            throw new Refused(ErrorCode.BadRequest, "achievements/refused");
        var row = held.GetAchievementGameData(GameData)!;
        held.IsClaimed = true;
        Grant(player, row.GetRewardData(), new RewardResponseData());
        // Takes the nearest higher level, so the numbers may have gaps: in a slot with levels 1, 2
        // and 5, level 5 follows 2. After the last level this is null, and so is the achievement
        // in the reply.
        var next = GameData.Achievements.Where(other => other.SlotNo == row.SlotNo && other.AchievementLevel > row.AchievementLevel)
            .MinBy(other => other.AchievementLevel);
        return new()
        {
            User = player.Data.User,
            Achievement = next == null ? null : Feature<AchievementRules>().Give(player, next, held.AchievementProgress),
        };
    }
}
