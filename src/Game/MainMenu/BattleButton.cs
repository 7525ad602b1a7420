using System.Globalization;
using Quenvar.Cache;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.MainMenu;

/// <summary>Starts a ranked match, with a complete loadout, and after one word of warning when the day's gold is won.</summary>
public sealed class BattleButton : MenuButton
{
    const string DisplayedLimit = "DisplayedBattleLimit";

    static TimeSpan TimeToReset => CurrentPlayer.Profile.DailyMatchExpiredTime - BackendService.Instance.ServerDateTime;

    /// <summary>The day's rewarded matches are fought, and the day is not over.</summary>
    static bool IsDailyLimitReached =>
        CurrentPlayer.Profile.CurrentDailyMatchCount >= GameData.Current.GameConfigLive.LimitPVPReward && TimeToReset > TimeSpan.Zero;

    public override void Refresh()
    {
        base.Refresh();
        var isUnlocked = CurrentPlayer.IsPVPUnlocked;
        Button.Interactable = isUnlocked;
        var lockText = Object.Find("lockText")!.Get<Label>()!;
        lockText.Visible = !isUnlocked;
        lockText.Text = "select-mode/dialog/pvp-mode-lock-state".Format(GameData.Current.GameConfig.PVPUnlockLevel, "FFB848FF");
    }

    protected override void OnClicked() => StartBattle();

    /// <summary>What a click does; quests lead here too.</summary>
    public static void StartBattle()
    {
        if (!CurrentPlayer.IsPVPUnlocked)
            LirraDialogHelper.ShowMessage("mainmenu/dialog/select-mode-lock-header".Get(),
                "mainmenu/dialog/select-mode-lock-message".Format(GameData.Current.GameConfig.PVPUnlockLevel));
        else if (!CurrentPlayer.PresetManager.IsBattlePresetValid())
            PresetDialogHelper.ShowValidationFailedDialog(() => LirraDialogHelper.ShowInventory());
        else if (IsDailyLimitReached && IsWarningNew())
            LirraDialogHelper.ShowConfirmation("matchmaking/popup/reward-limit-reached-warning-title".Get(),
                "matchmaking/popup/reward-limit-reached-warning-message".Format(TimeFormat.Format(TimeToReset, TimeFormat.Component.Auto)), isYes =>
                {
                    if (isYes)
                        ProceedToBattle();
                });
        else
            ProceedToBattle();
    }

    static void ProceedToBattle()
    {
        var battle = BattleController.Instance;
        // The first match of all is a lesson, and needs no line.
        if (TutorialManager.Instance.IsStartPVPBattleTutorial())
            battle.StartMatchmakingFlow();
        else
            battle.StartPingRelayServers(isGood =>
            {
                if (isGood)
                    battle.StartMatchmakingFlow();
            });
    }

    /// <summary>Once for each day, also across restarts.</summary>
    static bool IsWarningNew()
    {
        var day = CurrentPlayer.Profile.DailyMatchExpiredTime.ToString("D", CultureInfo.InvariantCulture);
        if (CacheManager.Instance.Get<TextCacheData>(DisplayedLimit, TimeToReset) is not { } shown || shown.GetText() == day)
            return false;
        shown.SetText(day).Save();
        return true;
    }
}
