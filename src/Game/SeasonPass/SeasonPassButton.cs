namespace Quenvar.Lirra.SeasonPass;

/// <summary>Opens the season pass. Shows the player's level and the season's end, or the start of the next one.</summary>
public sealed class SeasonPassButton : MenuButton
{
    CountdownTimer countdown = null!;
    Label statusText = null!, levelText = null!;

    static SeasonPassManager Manager => SeasonPassManager.Instance;

    public override int GetNotificationCount() => Manager.GetClaimable().Length;
    protected override void OnClicked() => Manager.ShowDialog();

    protected override void OnWake()
    {
        base.OnWake();
        statusText = Object.Find("statusText")!.Get<Label>()!;
        levelText = Object.Find("level/levelText")!.Get<Label>()!;
        countdown = Object.Add<CountdownTimer>();
        countdown.TimeUpdated += ShowTime;
        countdown.TimerFinished += Refresh;
        Follow(Refresh, CurrentPlayer.Data.SeasonPassProgressionChanged);
    }

    public override void Refresh()
    {
        base.Refresh();
        var season = Manager.GetCurrentSeasonPassData();
        Button.Interactable = season != null;
        levelText.Text = $"{SeasonPassManager.Progression.Level}";
        levelText.Object.Parent!.SetActive(season?.SeasonID == SeasonPassManager.Progression.SeasonID);
        countdown.Stop();
        if ((season?.EndDate ?? Manager.GetNextSeasonPassData()?.StartDate) is { } end)
            countdown.StartCountdown(end);
        else
            statusText.Text = (GameData.Current.SeasonPassDataArray.Length > 0
                ? "mainmenu/dialog/button-season-pass-ended" : "mainmenu/dialog/button-season-pass-coming-soon").Get();
    }

    /// <summary>Checks for a new season only while the main menu is on top, so that the restart for it interrupts nothing.</summary>
    void ShowTime(TimeSpan left)
    {
        var time = TimeFormat.Format(left, TimeFormat.Component.Auto, left.TotalMinutes >= 1 ? 2 : 1);
        statusText.Text = Button.Interactable ? $"{"common/misc/end-in".Get()} {time}" : "common/misc/starts-in-format".Format(time);
        if (DialogManager.Instance.GetTopDialog() is MainMenuDialog)
            Manager.CheckSeasonPassProgression();
    }
}
