using Quenvar.Lirra.Server;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Showcase;

/// <summary>A journey on which a <see cref="Pupil"/> follows the tutorial. Each checkpoint leaves a picture of its first guide.</summary>
abstract class TutorialJourney(string name, Life? life) : Journey(name, life)
{
    /// <summary>The moments of the fight lessons that are pictured besides.</summary>
    static readonly string[] moments = ["stamina-title", "poise-health-title", "poise-break-title"];

    readonly Pupil pupil = new() { WinsAtOnce = true };
    readonly HashSet<string> pictured = [];

    static string? Subject =>
        PlayedScreen.TopDialog is CutscenesPlayerDialog { AcceptsClicks: true } && Pupil.Tutorial!.IsInitialBattleTutorial() ? "film"
        : Pupil.Guide is not { Targets.Length: > 0 } guide ? null
        : Array.Find(moments, guide.Note.Title.EndsWith) ?? Pupil.Tutorial!.Checkpoint.Value + (guide.Note.Message == "" ? "" : "-note");

    protected IEnumerable<Step> FollowUntilFinished(TutorialSetType set) =>
        Follow(() => PlayedScreen.TopDialog is MainMenuDialog && TutorialManager.IsTutorialFinishedByType(set));

    protected IEnumerable<Step> Follow(Func<bool> hasArrived)
    {
        while (!hasArrived())
        {
            yield return new("the next guide of the tutorial", () =>
            {
                if (hasArrived() || Subject is { } subject && !pictured.Contains(subject))
                    return true;
                pupil.Act();
                return false;
            });
            if (Subject is { } shown && pictured.Add(shown))
                yield return Station($"{Name}-{pictured.Count:00}-{shown}");
        }
    }
}

/// <summary>The five sets that come after the guided road, for a player who meets all their conditions at once.</summary>
sealed class LaterLessonsJourney() : TutorialJourney("later-lessons", Life.InClan)
{
    static readonly TutorialSetType[] sets =
    [
        TutorialSetType.PVPRankUp, TutorialSetType.SwitchWeapon, TutorialSetType.CampaignModeTutorial, TutorialSetType.JoinClan,
        TutorialSetType.ClanTournament,
    ];

    protected override bool SkipsGreetings => false;

    public override void Prepare(Account player) => player.Data.TutorialCheckpoints.Remove([.. sets.Select(set => set.Value)]);

    protected override IEnumerable<Step> Walk() => FollowUntilFinished(sets[^1]);
}
