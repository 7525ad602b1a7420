using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

sealed class BoxBelongings : Belongings
{
    static readonly string[] ids = ["LB-quest-normal", "LB-quest-majestic", "LB-chapter-amazing", "LB-event-embers", "LB-blacksmith-01"];

    public override void Give(Account player) =>
        Grant(player, ids.Select(id => new RewardData(RewardType.LootBox, id)), new RewardResponseData());
}

/// <summary>Takes and opens the free box, then opens the third of the row and the one after it.</summary>
sealed class LootBoxJourney() : Journey("boxes")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("DailyRewardsButton");
        yield return Opened<ReceivedLootBoxDialog>();
        yield return Pause(1);
        yield return Station("box-received");
        yield return Press("OpenNowButton");
        yield return Find("DoneButton");
        yield return Station("box-rewards");
        yield return Press<RewardItem>(cell => cell.Category == RewardCategory.Card);
        yield return Opened<CardInfoDialog>();
        yield return Station("box-card-info");
        yield return Home();
        yield return Press("LootBoxButton");
        yield return Opened<LootBoxDialog>();
        yield return Press(Key.Right);
        yield return Press("nextButton");
        yield return Station("box-row");
        yield return Press("OpenNowButton");
        yield return Opened<LootBoxRewardDialog>();
        yield return Pause(2.5);
        yield return Station("box-reveal");
        yield return Press("skipButton");
        yield return Press("nextButton");
        yield return Opened<LootBoxOpeningDialog>();
        yield return Pause(.6);
        yield return Station("box-opening");
        yield return Press("skipButton");
        yield return Press("DoneButton");
        yield return Opened<LootBoxDialog>();
    }
}
