using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Match;

public enum AutoPlayStatus { Usable, NotUnlockedFeature, NotClearedStage, InvalidMode }

/// <summary>Lets the computer play for the player in the campaign. The choice holds for the next battles too.</summary>
public sealed class AutoPlayController
{
    MainGameplayManager? gameplay;

    public bool IsAutoPlayOn { get; private set; }

    /// <summary>Called when a round begins.</summary>
    public AutoPlayStatus UpdateAutoPlayStatus(MainGameplayManager battle)
    {
        gameplay = battle;
        if (IsAutoPlayOn)
            ToggleAutoPlay(isForceTurnOn: true);
        return AutoPlayStatus.Usable;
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
