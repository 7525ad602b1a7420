/*
 * Shows the achievements dialog alone as a gallery entry, and walks from the achievement button
 * through a claim to the reward dialog.
 */
using Quenvar.Lirra.Achievements;

namespace Quenvar.Lirra.Showcase;

[GalleryEntry("achievements")] sealed class AchievementGallery : DialogGallery<AchievementsDialog>;

sealed class AchievementJourney() : Journey("achievements")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("AchievementButton");
        yield return Opened<AchievementsDialog>();
        yield return Pause(.7);
        yield return Station("achievements");
        // The reward dialog awaited next depends on this claim.
        yield return Press("claimButton");
        yield return Opened<AchievementRewardDialog>();
        yield return Station("achievement-reward");
    }
}
