using Quenvar.Lirra.Server;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Showcase;

/// <summary>A journey on which a <see cref="Pupil"/> follows the tutorial. Each film, and each guide with a note, leaves a picture.</summary>
abstract class TutorialJourney(string name, Life? life) : Journey(name, life)
{
    readonly Pupil pupil = new() { WinsAtOnce = true };
    readonly HashSet<string> pictured = [];

    /// <summary>Of the guides without a note, the first of each checkpoint is pictured.</summary>
    static string? Subject => Pupil.Top is CutscenesPlayerDialog { AcceptsClicks: true } film ? film.DialogID.Split('_')[^1]
        : Pupil.Guide is not { } guide ? null
        : guide.Note.Message != "" ? guide.Note.Message["tutorial/".Length..].Replace("-message", "").Replace('/', '-')
        : guide.Targets.Length > 0 ? Pupil.Tutorial!.Checkpoint.Value
        : null;

    protected IEnumerable<Step> FollowUntilFinished(TutorialSetType set) =>
        Follow(() => Pupil.Top is MainMenuDialog && TutorialManager.IsTutorialFinishedByType(set));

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
                yield return Station($"tutorial-{pictured.Count + (PlayerLife == null ? 0 : 50):00}-{shown}");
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
