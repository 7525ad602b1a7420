/*
 * Opens one dialog per gallery, filled with made-up opponents, players or places. Each class
 * overrides Show, which signs in a gallery player where it needs one and hands the content to the
 * dialog. The introduction fills its two sides at different moments, the opponent at once and the
 * player on a later event.
 */
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Showcase;

/// <summary>The introduction of both fighters.</summary>
[GalleryEntry("introduction")]
sealed class IntroductionGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        var dialog = DialogManager.Show<IntroductionDialog>();
        // The with expression changes a copy, so the look that FighterCast holds under "sword"
        // keeps its own body.
        dialog.ShowOpponentInfo(new("Morwen Ashe", 29, FighterCast.Find("sword") with { Body = "female" })
        {
            Power = 3018, Rating = 1530, Rank = GameData.Current.GetPVPRankByValue(5), ClanName = "Red Thorn",
            ClanBadge = "clan/madder/wings",
            Banner = GameData.Current.GetAIIntroBannerData()!.GetBannerPath(),
        });
        // The player's side is filled when the manager reports an opened dialog, not right after
        // the opponent's. The handler does not look at which dialog was opened.
        DialogManager.Instance.DialogOpened += _ => dialog.ShowPlayerInfo(new("Aldric Vane", 27, FighterCast.Find("swordAndShield"))
        {
            Power = 2946, Rating = 1482, Rank = GameData.Current.GetPVPRankByValue(4), ClanName = "Iron Lanterns",
            ClanBadge = "clan/woad/flame",
        });
    }
}

/// <summary>The search for an opponent.</summary>
[GalleryEntry("matchmaking")]
sealed class MatchmakingGallery : DialogGallery
{
    protected override void Show() =>
        DialogManager.Show<MatchmakingDialog>(
            dialog => dialog.Init(FighterCast.Find("sword"), FighterCast.Find("swordAndShield"), ConnectionQuality.Good));
}

/// <summary>The dialog that names the arena while it loads.</summary>
[GalleryEntry("place")]
sealed class PlaceGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        // Uses the first battle scene, so the game data must hold at least one.
        DialogManager.Show<PlaceDialog>(dialog => dialog.Init(GameData.Current.BattleScenes[0]));
    }
}
