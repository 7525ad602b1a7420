using System.Globalization;
using Quenvar.Cache;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.MainMenu;

/// <summary>Starts a ranked match. Checks the preset first, and warns once a day when the rewarded matches are used up.</summary>
public sealed class BattleButton : MenuButton
{
    const string DisplayedLimit = "DisplayedBattleLimit";

    static TimeSpan TimeToReset => CurrentPlayer.Profile.DailyMatchExpiredTime - BackendService.Instance.ServerDateTime;

    /// <summary>No more matches are rewarded until the daily reset.</summary>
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
        // The next match may have started by itself while the menu was still on the screen.
        if (BattleController.Instance.IsRunning)
            return;
        if (!CurrentPlayer.IsPVPUnlocked)
            LirraDialogHelper.ShowMessage("mainmenu/dialog/select-mode-lock-header".Get(),
                "mainmenu/dialog/select-mode-lock-message".Format(GameData.Current.GameConfig.PVPUnlockLevel));
        else if (!CurrentPlayer.PresetManager.IsBattlePresetValid())
            PresetDialogHelper.ShowValidationFailedDialog(() => LirraDialogHelper.ShowInventory());
        else if (IsDailyLimitReached && IsWarningNew())
            ShowDailyBattleLimitPopup();
        else
            ProceedToBattle();
    }

    static void ShowDailyBattleLimitPopup()
    {
        var timeLeft = TimeFormat.Format(TimeToReset, TimeFormat.Component.Auto);
        LirraDialogHelper.ShowConfirmation("matchmaking/popup/reward-limit-reached-warning-title".Get(),
            "matchmaking/popup/reward-limit-reached-warning-message".Format(timeLeft), isYes =>
            {
                if (isYes)
                    ProceedToBattle();
            });
    }

    static void ProceedToBattle()
    {
        var battle = BattleController.Instance;
        // The tutorial's match is against the computer, so the relay is not pinged.
        if (TutorialManager.Instance.IsStartPVPBattleTutorial())
            battle.StartMatchmakingFlow();
        else
            battle.StartPingRelayServers(isGood =>
            {
                if (isGood)
                    battle.StartMatchmakingFlow();
            });
    }

    /// <summary>True once for each daily reset, also across restarts.</summary>
    static bool IsWarningNew()
    {
        var day = CurrentPlayer.Profile.DailyMatchExpiredTime.ToString("D", CultureInfo.InvariantCulture);
        if (CacheManager.Instance.Get<TextCacheData>(DisplayedLimit, TimeToReset) is not { } shown || shown.GetText() == day)
            return false;
        shown.SetText(day).Save();
        return true;
    }
}
