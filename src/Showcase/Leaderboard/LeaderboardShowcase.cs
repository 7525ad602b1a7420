using Quenvar.Lirra.Leaderboard;
using Quenvar.Lirra.Profiles;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Gives the rich player a rating gain of today.</summary>
sealed class RatingGainBelongings : Belongings
{
    public override void Give(Account player) => Report(player, new RatingChanged(64));
}

/// <summary>The leaderboard of today's gains.</summary>
[GalleryEntry("leaderboard")] sealed class LeaderboardGallery : DialogGallery<LeaderboardDialog>;

/// <summary>A board without any rows.</summary>
[GalleryEntry("leaderboard-empty")]
sealed class EmptyLeaderboardGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        World.Layouts.Build<LeaderboardPanel>(Object)
            .InitOrUpdateItems([], new(LeaderboardTabType.Clan, LeaderboardDataType.ClanTournament));
    }
}

/// <summary>Through the boards, into a profile and to one of its cards.</summary>
sealed class RankingJourney() : Journey("ranking", Life.InClan)
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("RankingButton");
        yield return Opened<LeaderboardDialog>();
        yield return Pause(1);
        yield return Station("ranking");
        yield return Press("clansTab");
        yield return Pause(1);
        yield return Station("ranking-clans");
        yield return Press("playersTab");
        yield return Press("globalBoard");
        yield return Pause(1);
        yield return Station("ranking-players");
        yield return Press<LeaderboardItemUI>(row => row.Item is { Place: 1 });
        yield return Opened<PlayerProfileDialog>();
        yield return Find("clanButton");
        yield return Station("profile");
        yield return Press<CardHolder>();
        yield return Opened<CardInfoDialog>();
    }
}
