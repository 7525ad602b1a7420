/*
 * Puts a player partway into the season, shows the pass and its premium offer, and plays through
 * both. SeasonBelongings decides the level and the open rewards that SeasonPassJourney counts on.
 * The order of the journey matters: one free reward is claimed alone, premium is bought before its
 * rewards are previewed and claimed together, and levels are bought last. A reported match then
 * brings up the experience banner.
 */
using Quenvar.Lirra.SeasonPass;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Level 14 of the free tier, with the last two levels unclaimed.</summary>
sealed class SeasonBelongings : Belongings
{
    public override void Give(Account player)
    {
        // The experience goes through the same granting of rewards as other gifts instead of being
        // written into the progression. The reply that collects the outcome is dropped, as nobody
        // reads it.
        Grant(player, [new(RewardType.XpBoost, "XB-season-500", 4310)], new RewardResponseData());
        // Claims levels 1 to 12, which leaves 13 and 14 open. The daily figure is written after
        // the grant, so 320 stands whatever the grant counted.
        var progression = player.Data.SeasonPassProgression;
        (progression.ClaimedFreeRewards, progression.DailyXpGained) =
            (Enumerable.Range(1, 12).ToDictionary(level => level, _ => true), 320);
    }
}

[GalleryEntry("season-pass")]
sealed class SeasonPassGallery : WidgetGallery
{
    protected override void Fill(GameData data) => SeasonPassManager.Instance.ShowDialog();
}

[GalleryEntry("season-premium")]
sealed class SeasonPremiumGallery : WidgetGallery
{
    /// <summary>
    /// The dialog needs the data of a running season, so one must exist on the server's date.
    /// </summary>
    protected override void Fill(GameData data) =>
        SeasonPassPurchasePremiumDialog.Show(SeasonPassManager.Instance.GetCurrentSeasonPassData()!);
}

/// <summary>Reads the info, claims one reward, buys premium, previews two rewards, claims all, buys levels, and earns XP.</summary>
sealed class SeasonPassJourney() : Journey("season")
{
    /// <summary>
    /// Money for the purchases in Walk, in place of the 1,340 that Wealth gives.
    /// </summary>
    public override void Prepare(Account player) => player.Data.User.HardCurrency = 5000;

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("SeasonPassButton");
        yield return Opened<SeasonPassDialog>();
        yield return Station("season-pass");
        yield return Press("infoButton");
        yield return Station("season-info");
        yield return Press("closeButton");
        yield return Opened<SeasonPassDialog>();
        // Level 14 is the highest that SeasonBelongings reaches and is still unclaimed, so its
        // popup offers a claim. If that level changes, this one must follow.
        yield return Press<SeasonPassItemHolder>(cell => cell.Item.Level == 14 && cell.Item.Tier == SeasonPassTier.Free);
        yield return Opened<SeasonPassRewardPreviewPopup>();
        yield return Station("season-reward");
        yield return Press("claimButton");
        yield return Opened<SeasonPassRewardReceivedPopup>();
        yield return Station("season-reward-received");
        yield return Press("okayButton");
        yield return Press("purchaseButton");
        yield return Opened<SeasonPassPurchasePremiumDialog>();
        // Waits until the banner's picture has been loaded, or the station would show it blank.
        // All is also true when there are no sprites yet, so the dialog has to be open before this
        // step.
        yield return Until(() => World.FindAll<RemoteSprite>()
            .All(banner => banner.Name != "banner" || banner.Get<Image>()!.Picture != null));
        yield return Station("season-premium");
        yield return Press<SeasonPassOffer>(offer => offer.Name == "premiumOffer");
        yield return Press("confirmButton");
        // The purchase is answered later, so this waits for the progression itself to report the
        // premium tier.
        yield return Until(() => SeasonPassManager.Progression.IsPremiumTierUnlocked);
        yield return Pause(1);
        yield return Station("season-premium-bought");
        yield return Press(Key.Escape);
        // Both levels lie above the 14 reached, so their rewards are previewed and not claimed.
        // Escape leaves the preview and the close button its popup, which brings back the season
        // dialog that the next round waits for.
        foreach (var (level, picture) in new[] { (16, "season-skin-preview"), (20, "season-emote-preview") })
        {
            yield return Opened<SeasonPassDialog>();
            yield return Press<SeasonPassItemHolder>(cell => cell.Item.Level == level && cell.Item.Tier == SeasonPassTier.Premium);
            yield return Press("previewButton");
            yield return Station(picture);
            yield return Press(Key.Escape);
            yield return Press("closeButton");
        }
        yield return Press("claimAllButton");
        yield return Press("skipButton");
        yield return Find("closeButton");
        yield return Station("season-claim-all");
        yield return Press("closeButton");
        // The made-up player owned some of the cosmetics.
        yield return Press("YesButton");
        // The same button led to the premium offer before. With premium owned, it now leads to the
        // purchase of levels.
        yield return Press("purchaseButton");
        yield return Station("season-buy-levels");
        yield return Press("YesButton");
        // The player began at 14, so the walk must have gained exactly 20 levels by now. The test
        // is for equality, and a player who went beyond 34 would never pass it.
        yield return Until(() => SeasonPassManager.Progression.Level == 34);
        yield return Press("YesButton");
        yield return Opened<SeasonPassDialog>();
        yield return Station("season-pass-premium");
        yield return Home();
        // Reports a won campaign match straight to the server, without a fight. The label that
        // starts with "+20" is the sign that the banner for it is on the screen.
        Server.Change(CurrentPlayer.Profile.PlayerId,
            player => Server.Features.Report(player, new MatchEnded(MatchKind.Campaign, BattleWinState.Win, new())));
        yield return Until(() => World.FindAll<Label>().Any(label => label.Text.StartsWith("+20", StringComparison.Ordinal)));
        yield return Station("season-banner");
    }
}
