/*
 * Shows clan event dialogs at chosen moments. The shared base finds the earliest end among the
 * events a subclass offers, moves the server's clock relative to it, signs in a clan member whose
 * account Prepare changes, then opens the dialog and presses the named buttons in turn. The
 * tournament and boss fight bases supply the events, the opening call and a default scene, and
 * their entries vary the hour, the presses or the scene. The widget page at the end skips this
 * flow and builds its parts directly from game data.
 */
using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Lirra.Showcase;

/// <summary>The dialog of a clan event at one moment of it, for a member of a clan, after some presses.</summary>
/// <param name="hoursFromEnd">Negative before the event's end.</param>
abstract class ClanEventGallery(double hoursFromEnd, string[] presses) : DialogGallery
{
    /// <summary>
    /// Just the earliest end date among these is used, so their order does not matter, but there
    /// must be at least one.
    /// </summary>
    protected abstract IEnumerable<IClanEvent> GetEvents(GameData data);
    /// <summary>
    /// Receives scenes bound to the account that SignIn hands over, with the clock already moved.
    /// </summary>
    protected abstract void Prepare(ClanEventScenes scenes);
    protected abstract void Open();

    protected override void Show()
    {
        var server = GalleryPlayer.Server;
        // An offset of -6 is six hours before the earliest end, and 1 is an hour after it. The
        // clock has to move before the sign-in below, so that the scene is prepared at this time.
        server.Clock.Now = GetEvents(server.Content.Data).Min(one => one.EndDate).AddHours(hoursFromEnd);
        GalleryPlayer.SignIn(Life.InClan, account => Prepare(new(server, account)));
        StartRoutine(OpenAndPress());
    }

    IEnumerator OpenAndPress()
    {
        // The overlay covers the wait for the dialog and is disposed before the first press.
        using (LoadingOverlay.Show(this))
        {
            Open();
            yield return Wait.Until(() => DialogManager.Instance.GetTopDialog() != null);
        }
        // A button that is not there yet, or whose Click does not return true, is tried again and
        // holds up the presses after it.
        foreach (var button in presses)
            yield return Wait.Until(() => World.FindButton(button)?.Click() == true);
    }
}

abstract class TournamentGallery(double hoursFromEnd = -6, params string[] presses) : ClanEventGallery(hoursFromEnd, presses)
{
    protected override IEnumerable<IClanEvent> GetEvents(GameData data) => data.TournamentDataLiveOps;
    protected override void Prepare(ClanEventScenes scenes) => scenes.ScoreInTournament(1320);
    protected override void Open() => LirraDialogHelper.ShowTournamentDialog();
}

[GalleryEntry("tournament")] sealed class TournamentOverviewGallery() : TournamentGallery;
[GalleryEntry("tournament-processing")] sealed class TournamentProcessingGallery() : TournamentGallery(-.2, "battleButton");

/// <summary>The rules of a tournament with several special modes.</summary>
[GalleryEntry("tournament-modes")]
sealed class TournamentModesGallery() : TournamentGallery(-6, "rulesTab")
{
    /// <summary>
    /// Narrowing the events also moves the clock: it now stands six hours before the first end
    /// among cups with two or more modes.
    /// </summary>
    protected override IEnumerable<IClanEvent> GetEvents(GameData data) =>
        data.TournamentDataLiveOps.Where(cup => cup.SpecialModesID.Length > 1);
}

[GalleryEntry("tournament-prize")]
sealed class TournamentPrizeGallery() : TournamentGallery(1)
{
    protected override void Prepare(ClanEventScenes scenes) => scenes.ScoreInTournament(9000);
}

[GalleryEntry("tournament-ended")]
sealed class TournamentEndedGallery() : TournamentGallery(1)
{
    /// <summary>
    /// The hour is the same as in the prize scene; the missing score is what tells the two apart.
    /// </summary>
    protected override void Prepare(ClanEventScenes scenes) { }
}

abstract class BossFightGallery(double hoursFromEnd = -60, params string[] presses) : ClanEventGallery(hoursFromEnd, presses)
{
    protected override IEnumerable<IClanEvent> GetEvents(GameData data) => data.BossFightGameData;
    protected override void Open() => LirraDialogHelper.ShowBossFightDialog();

    protected override void Prepare(ClanEventScenes scenes)
    {
        // A hit goes to the first boss with HP left, so the order counts: two sets fall first,
        // then a boss takes the largest possible damage, and the 24,260 goes to whichever boss
        // still stands after that.
        scenes.ClearSets(2, minutesAgo: 90);
        scenes.HitBoss(int.MaxValue, minutesAgo: 20);
        scenes.HitBoss(24_260);
    }
}

[GalleryEntry("boss-fight")] sealed class BossFightOverviewGallery() : BossFightGallery;
[GalleryEntry("boss-fight-processing")] sealed class BossFightProcessingGallery() : BossFightGallery(-.2, "battleButton");
[GalleryEntry("boss-fight-prize")] sealed class BossFightPrizeGallery() : BossFightGallery(1);
[GalleryEntry("boss-fight-ended")] sealed class BossFightEndedGallery() : BossFightGallery(130);

[GalleryEntry("boss-fight-respawn")]
sealed class BossFightRespawnGallery() : BossFightGallery(-119)
{
    /// <summary>
    /// Without minutesAgo the kills carry the present time, so the set has only just been cleared
    /// when the dialog opens.
    /// </summary>
    protected override void Prepare(ClanEventScenes scenes) => scenes.ClearSets(1);
}

[GalleryEntry("boss-fight-cooldown")]
sealed class BossFightCooldownGallery() : BossFightGallery
{
    /// <summary>
    /// A battle is counted for the old clan before the player moves to another, so the dialog opens
    /// for a member who has already fought elsewhere in this event.
    /// </summary>
    protected override void Prepare(ClanEventScenes scenes) => scenes.ChangeClan();
}

/// <summary>The second event, whose prize is a single skin.</summary>
[GalleryEntry("boss-fight-skin-prize")] sealed class BossFightSkinPrizeGallery() : BossFightGallery(11 * 24 - 60, "rewardsTab");

/// <summary>
/// 11 * 24 + 1 puts the clock 265 hours after the earliest end, 61 hours later than the 204 of the
/// skin prize entry.
/// </summary>
[GalleryEntry("boss-fight-skin-reward")]
sealed class BossFightSkinRewardGallery() : BossFightGallery(11 * 24 + 1)
{
    protected override void Prepare(ClanEventScenes scenes) => scenes.ClearSets(12);
}

[GalleryEntry("boss-fight-no-recharge")]
sealed class BossFightNoRechargeGallery() : BossFightGallery(-119, "rechargeButton")
{
    /// <summary>
    /// Three recharges are recorded for the current day before rechargeButton is pressed.
    /// </summary>
    protected override void Prepare(ClanEventScenes scenes) => scenes.SpendAttempts(recharges: 3);
}

/// <summary>The widgets of clan events that no dialog shows in all their forms.</summary>
[GalleryEntry("event-widgets")]
sealed class EventWidgetsGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var column = Object.Create("Column").Add<Column>();
        (column.Spacing, column.Align) = (16, new(.5f));
        var rewards = data.TournamentClanRewardLiveOps[1].GetRewardData();
        var (drawers, buttons) = (AddRow(), AddRow());
        var best = World.Layouts.Build<TournamentRewardDrawer>(drawers);
        best.Setup(rewards, isMVP: true);
        // Setup has to come first, as it is given the rewards, and the index needs at least three
        // reward items.
        best.GetAllRewardItems()[2].SetMultiply(2, "tournament/received-reward/double-gold-rewards".Get());
        var missed = World.Layouts.Build<TournamentRewardDrawer>(drawers);
        missed.Setup(rewards, isMVP: false);
        missed.SetRewardGrayscale(true);
        foreach (var left in new[] { 3, 0 })
        {
            var button = World.Layouts.Build<TournamentBattleButton>(buttons);
            button.SetRemainingBattle(left);
            button.SetActive(left > 0);
        }
        var list = column.Object.Create("Milestones").Add<VirtualList<BossFightClaimMilestoneReward>>();
        (list.Rect.Size, list.Row) = (new(1100, 560), nameof(DetailEventMilestoneRewardRow));
        // One milestone per claim status, numbered from 1 and paired with the boss sets in order,
        // so the game data needs at least as many sets as the enum has values.
        list.Items = [.. Enum.GetValues<BossFightClaimStatus>().Select((status, index) =>
            new BossFightClaimMilestoneReward(index + 1, data.BossFightSets[index], data.BossFightSets[index].MilestoneReward, status))];

        SceneObject AddRow()
        {
            var row = column.Object.Create("Row").Add<Row>();
            (row.Spacing, row.Padding) = (64, new(0, 20));
            return row.Object;
        }
    }
}
