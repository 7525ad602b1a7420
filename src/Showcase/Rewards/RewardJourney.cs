/*
 * Opens a box whose card the player can no longer hold, then follows a reward link to the inbox.
 * Prepare creates the surplus on the server's account, and Walk dismisses the explanation before
 * it looks at the reward itself. The link is handed over only after returning home.
 */
using Quenvar.DeepLink;
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>A card past its cap turns into gold, and a reward link leaves a parcel in the inbox.</summary>
sealed class RewardJourney() : Journey("rewards")
{
    public override void Prepare(Account player)
    {
        var data = Server.Content.Data;
        // The box names this card as a fixed reward, so filling just this one to its limit is
        // enough to make the copy in the box surplus.
        var card = data.GetGameDataCardById(data.GetGameDataLootBoxByID("LB-tutorial")!.FixedReward1)!;
        player.Data.Cards.Put(new PlayerCard(card.ID, 1) { Amount = data.GameConfigLive.GetCardCollectingLimit(card.Rarity) });
        player.AddLootBox("LB-tutorial", data);
    }

    protected override IEnumerable<Step> Walk()
    {
        // Takes the last box because Prepare added it last; a box added after it would be opened
        // instead.
        LootBoxManager.DisplayReceivedLootBox(LootBoxManager.PlayerLootBoxes[^1]);
        yield return Press("OpenNowButton");
        yield return Press("skipButton");
        yield return Opened<CommonModalDialog>();
        yield return Station("reward-surplus-explained");
        yield return Press("YesButton");
        yield return Find("DoneButton");
        yield return Station("reward-surplus");
        yield return Home();
        DeepLinkManager.Instance.SetDeepLink("lirra://reward?key=warm-soup");
        // Relies on a profile without claimed links at the start, since an earlier one would end
        // this wait at once.
        yield return Until(() => CurrentPlayer.Profile.ClaimedDeepLinks.Length > 0);
        yield return Press("InboxButton");
        yield return Station("reward-link");
    }
}
