/*
 * Grants a player five loot boxes, and scripts a tour that receives, browses and opens boxes. The
 * tour opens the free box first, returns home, then tries the ways to move along the row, checking
 * the position label after most of them. It ends back at the row after opening two boxes in
 * succession.
 */
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

sealed class BoxBelongings : Belongings
{
    static readonly string[] ids = ["LB-quest-normal", "LB-quest-majestic", "LB-chapter-amazing", "LB-event-embers", "LB-blacksmith-01"];

    /// <summary>
    /// Turns the ids into rewards and sends them through Grant in the order of the list. The
    /// response object is needed for the call and dropped afterwards.
    /// </summary>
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
        // Runs when the iterator resumes, thus after the dialog has opened; earlier there would be
        // no touch area to find.
        var middle = World.Input.FindReachable().Find(reach => reach.Target is TouchController).Pixel;
        World.Input.Press(middle);
        // A drag of 200 pixels to the left, released where it ended, moves from the first box to
        // the second.
        World.Input.Move(middle - new Vector2(200, 0));
        World.Input.Release(middle - new Vector2(200, 0));
        yield return Selected("2/");
        // The wheel goes one box on and the left key one back, so the next button then leads from
        // the second box to the third.
        World.Input.Scroll(new(0, -1));
        yield return Selected("3/");
        yield return Press(Key.Left);
        yield return Selected("2/");
        yield return Press("nextButton");
        yield return Station("box-row");
        yield return Press("OpenNowButton");
        yield return Opened<LootBoxRewardDialog>();
        yield return Pause(2.5);
        yield return Station("box-reveal");
        yield return Press("skipButton");
        // Goes from the rewards of this box straight to the opening of the following one, without
        // a return to the row.
        yield return Press("nextButton");
        yield return Opened<LootBoxOpeningDialog>();
        yield return Pause(.6);
        yield return Station("box-opening");
        yield return Press("skipButton");
        yield return Press("DoneButton");
        yield return Opened<LootBoxDialog>();
    }

    /// <summary>
    /// Looks for a label that begins with the position. The slash belongs to the match: "2/" fits
    /// "2/5" but neither "12/5" nor "20/30".
    /// </summary>
    static Step Selected(string place) =>
        Until(() => World.FindAll<Label>().Any(label => label.Text.StartsWith(place, StringComparison.Ordinal)), $"the box {place}");
}
