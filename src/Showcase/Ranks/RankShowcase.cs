using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.Showcase;

/// <summary>The ladder on the rich player's rank.</summary>
[GalleryEntry("rank-ladder")] sealed class RankLadderGallery : DialogGallery<PVPRankInfoDialog>;

/// <summary>The ladder on a rank that unlocks nothing.</summary>
[GalleryEntry("rank-ladder-empty")]
sealed class EmptyRankLadderGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.PastTutorial, player => player.Data.User.PVPRating = 120);
        DialogManager.Show<PVPRankInfoDialog>();
    }
}

/// <summary>The ladder travels after a rank-up; then another rank is chosen, and one of its cards opened.</summary>
sealed class RankLadderJourney() : Journey("ranks")
{
    protected override IEnumerable<Step> Walk()
    {
        var (player, rank) = (CurrentPlayer.Player, CurrentPlayer.Profile.GetPVPRank()!);
        player.RankUpData = new(GameData.Current.GetPVPRankByValue(rank.Rank - 1)!, rank);
        yield return Press("RankInfoButton");
        yield return Until(() => player.RankUpData == null);
        yield return Press<PVPRankIconItem>(icon => icon.PVPRankData.Rank == rank.Rank + 1);
        yield return Until(() => World.FindAll<PVPRankIconPanel>().Single().SelectedRank!.Rank == rank.Rank + 1);
        yield return Press<CardHolder>();
        yield return Pause(.3);
        yield return Station("rank-ladder");
        yield return Press<Button>(button => button.Object.GetInParents<QuickMenuPopup>() != null);
        yield return Opened<CardInfoDialog>();
    }
}
