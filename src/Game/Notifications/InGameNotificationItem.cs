using System.Globalization;

namespace Quenvar.Lirra.Notifications;

/// <summary>A banner that shows each notification for some seconds, and until its progress bar has finished. A click closes it.</summary>
public sealed class InGameNotificationItem : Component
{
    /// <summary>Seconds that a notification stays after its bar has finished while others wait.</summary>
    const float HurriedSeconds = 2;

    /// <summary>On the main menu, between the buttons and the player's fighter.</summary>
    static readonly Vector2 besideFighter = new(-312, -220);

    [Element] Button banner = null!;
    [Element] Icon icon = null!;
    [Element] Image picture = null!;
    [Element] Label titleText = null!;
    [Element] Label infoText = null!;
    [Element] Label amountText = null!;
    [Element] ProgressBar progressBar = null!;

    /// <summary>
    /// The banner's clock, in seconds. It stands still while a dialog hides the banner, except in a battle: there an old banner would come
    /// back between the rounds.
    /// </summary>
    float time;

    protected override void OnWake() => banner.Clicked += Object.Destroy;

    protected override void OnFrame()
    {
        var top = DialogManager.Instance.GetTopDialog();
        banner.Visible = top is not LirraDialog { HoldsNotifications: true };
        if (banner.Visible || Match.BattleController.Instance.IsRunning)
            time += Clock.Delta;
        // A lesson can point at the buttons there.
        var isFree = top is MainMenu.MainMenuDialog && Tutorial.TutorialManager.Instance.ActiveSet == null;
        banner.Rect.Position = isFree ? besideFighter : default;
    }

    /// <param name="takeNext">Gives what the banner shows next, or null when it is to leave.</param>
    public void Show(InGameNotification notification, Func<InGameNotification?> takeNext) => StartRoutine(Play(notification, takeNext));

    IEnumerator Play(InGameNotification first, Func<InGameNotification?> takeNext)
    {
        Begin(first);
        yield return DialogMotion.Play(this, "Notice", true);
        for (var notification = first; notification != null; notification = takeNext())
        {
            if (notification != first)
                Begin(notification);
            yield return Present(notification);
        }
        yield return DialogMotion.Play(this, "Notice", false);
        Object.Destroy();
    }

    void Begin(InGameNotification notification)
    {
        Fill(notification);
        if (notification.Progress is { } begun)
            SetProgress(begun, begun.Before);
    }

    IEnumerator Present(InGameNotification notification)
    {
        var end = time + GameData.Current.GameConfig.DefaultNotificationLifeTime;
        if (notification.Progress is { } progress)
        {
            for (var start = time; time < start + progress.Seconds;)
            {
                SetProgress(progress, float.Lerp(progress.Before, progress.After, (time - start) / progress.Seconds));
                yield return null;
            }
            SetProgress(progress, progress.After);
        }
        if (notification.Afterwards is { } afterwards)
            Fill(afterwards);
        var hurriedEnd = time + HurriedSeconds;
        yield return Wait.Until(() => time >= (InGameNotificationManager.Instance.HasNotificationInQueue ? hurriedEnd : end));
    }

    void Fill(InGameNotification notification)
    {
        icon.Symbol = notification.Symbol;
        titleText.Text = notification.Title;
        infoText.Text = notification.Progress is { ShowsAmount: false } gain ? $"+{gain.After - gain.Before} {"common/misc/exp".Get()}"
            : notification.Info;
        icon.Color = notification.SymbolColor;
        picture.Sprite = notification.Sprite ?? "";
        icon.Visible = notification.Sprite == null;
        progressBar.Visible = notification.Progress != null;
        amountText.Visible = notification.Progress is { ShowsAmount: true };
        if (notification.Sound != null)
            InterfaceSounds.Play(notification.Sound.Value);
    }

    void SetProgress(BannerProgress progress, float value)
    {
        progressBar.Min = progress.Min;
        progressBar.Max = progress.Max;
        progressBar.Value = value;
        amountText.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)value}/{(int)progress.Max}");
    }
}
