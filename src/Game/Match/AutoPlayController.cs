using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Match;

public enum AutoPlayStatus { Usable, NotUnlockedFeature, NotClearedStage, InvalidMode }

/// <summary>Lets the computer play for the player, in the campaign; what he chose holds for its next battles too.</summary>
public sealed class AutoPlayController
{
    MainGameplayManager? gameplay;

    public bool IsAutoPlayOn { get; private set; }

    /// <summary>A battle begins.</summary>
    public AutoPlayStatus UpdateAutoPlayStatus(MainGameplayManager battle, bool isCampaign)
    {
        gameplay = isCampaign ? battle : null;
        if (isCampaign && IsAutoPlayOn)
            ToggleAutoPlay(isForceTurnOn: true);
        return isCampaign ? AutoPlayStatus.Usable : AutoPlayStatus.InvalidMode;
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
