using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Match;

/// <summary>Lets the computer play for the player in the campaign. The choice holds for the next battles too.</summary>
public sealed class AutoPlayController
{
    MainGameplayManager? gameplay;

    public bool IsAutoPlayOn { get; private set; }

    /// <summary>The chapter that must be won before auto-play can be used; null when it has been.</summary>
    public static ChapterNodeData? GetMissingChapter() =>
        GameData.Current.GameConfig.AutoPlayStageRequired is not ("" or "0") and var id
        && CurrentPlayer.CampaignManager.GetChapterNodeByID(id) is { } chapter && !chapter.IsCompleted(CurrentPlayer.Data) ? chapter : null;

    /// <summary>Called when a round begins.</summary>
    public void Follow(MainGameplayManager battle)
    {
        gameplay = battle;
        if (IsAutoPlayOn)
            ToggleAutoPlay(isForceTurnOn: true);
    }

    public bool ToggleAutoPlay(bool isForceTurnOn = false)
    {
        if (gameplay == null)
            return IsAutoPlayOn;
        IsAutoPlayOn = isForceTurnOn || !IsAutoPlayOn;
        var difficulty = GameData.Current.GetAutoPlayAiDifficultyByPvpRank(CurrentPlayer.Profile.GetPVPRank()?.Rank ?? 1);
        gameplay.MyController.EnableAI(IsAutoPlayOn, difficulty, Random.Shared.Next());
        return IsAutoPlayOn;
    }
}
