using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.ClanEvents;

/// <summary>Base of the managers of tournaments and boss fights. It watches the server's clock and the player's clan.</summary>
public abstract class ClanEventManager<T> : GameFeature<T> where T : ClanEventManager<T>, new()
{
    const double WatchInterval = .25;

    (string? EventID, string? ClanID) subject;
    object? phase;
    double nextWatch;

    /// <summary>Raised when the current event, its phase or the player's clan has changed. Listeners then request new info.</summary>
    public Signal PhaseChanged { get; } = new();

    /// <summary>The event's dialog opens by itself at the next main menu, unless another battle begins first.</summary>
    public bool IsAutoOpenDialog { get; set; }

    protected static PlayerClan? PlayerClan => ClanSystem.Instance.PlayerClan;
    protected static DateTime Now => BackendService.Instance.ServerDateTime;

    /// <summary>The current event, by the game data and the clock alone, and its phase.</summary>
    protected abstract (IClanEvent? Event, object Phase) GetState();

    /// <summary>Forgets what belonged to the earlier event or clan.</summary>
    protected abstract void Reset();

    protected override void OnSignedIn()
    {
        Follow(Watch, ClanSystem.Instance.PlayerJoined, ClanSystem.Instance.PlayerLeft);
        var battles = BattleController.Instance;
        WhileAlive(OnBattleStarted, on => battles.BattleFlowStarted += on, off => battles.BattleFlowStarted -= off);
        Watch();
    }

    void OnBattleStarted() => IsAutoOpenDialog = false;

    protected override void OnFrame()
    {
        if (CurrentPlayer.Exists && Clock.UnscaledTime >= nextWatch)
            Watch();
    }

    void Watch()
    {
        nextWatch = Clock.UnscaledTime + WatchInterval;
        var before = (subject, phase);
        var (current, currentPhase) = GetState();
        subject = (current?.ID, PlayerClan?.Data.ID);
        phase = currentPhase;
        if (subject != before.subject)
            Reset();
        if (subject != before.subject || !currentPhase.Equals(before.phase))
            PhaseChanged.Raise();
    }

    /// <summary>Asks in the background, or behind the loading overlay of <paramref name="waiting"/>. A failure is shown.</summary>
    protected void Request<TReply>(GameRequest<TReply> request, Component? waiting, Action<TReply> answered) where TReply : class
    {
        Watch();
        var asked = subject;
        var overlay = waiting == null ? null : LoadingOverlay.Show(waiting);
        CurrentPlayer.Send(request, response =>
        {
            overlay?.Dispose();
            if (!IsAlive || asked != subject)
                return;
            if (response.IsSuccess)
                answered(response.ModelData);
            else
                LirraDialogHelper.ShowResponseError(response);
        });
    }
}

public static class ClanEventTexts
{
    public static string GetDates(this IClanEvent clanEvent) =>
        $"{TimeFormat.Format(clanEvent.StartDate)} - {TimeFormat.FormatLastDay(clanEvent.EndDate)}";

    /// <summary>Counts down to the last battle, and then to the results.</summary>
    public static void CountDown(this EventTimer timer, IClanEvent clanEvent, int processingMinutes)
    {
        var lastBattle = clanEvent.EndDate.AddMinutes(-processingMinutes);
        if (BackendService.Instance.ServerDateTime < lastBattle)
            timer.CountDown(lastBattle, "common/misc/ends-in-format");
        else
            timer.CountDown(clanEvent.EndDate, "boss-fight/button/processing-state");
    }

    /// <summary>Formats a rank or a score, with a dash for 0.</summary>
    public static string OrDash(long number) => number == 0 ? "-" : number.ToText();
}
