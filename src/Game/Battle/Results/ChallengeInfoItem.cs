namespace Quenvar.Lirra.BattleUI;

/// <summary>One challenge of a chapter, and whether it is met.</summary>
public sealed class ChallengeInfoItem : Component
{
    const float OfferHeight = 52;

    [Element] Panel ground = null!;
    [Element] Button navigation = null!;
    [Element] SceneObject glow = null!;
    [Element] Icon mark = null!;
    [Element] Label description = null!;
    [Element] Icon cardIcon = null!;
    [Element] RewardPicture rewardPicture = null!;
    [Element] Label amountText = null!;

    /// <param name="isOffer">Before the battle: shows the reward, and leads to the card that the challenge names.</param>
    public void Init(ChallengeInfo challenge, bool isOffer = false)
    {
        mark.Symbol = challenge.IsCompleted ? "check" : "star";
        mark.Color = World.Screen.Painter.FindColor(challenge.IsCompleted ? "success" : "soot500");
        description.Text = challenge.Description;
        description.Color = World.Screen.Painter.FindColor(challenge.IsCompleted != isOffer ? "textPrimary" : "textSecondary");
        if (!isOffer)
            return;
        ground.Visible = false;
        Rect.Height = OfferHeight;
        description.FontSize = 24;
        if (challenge.Reward is { } reward)
        {
            rewardPicture.Visible = amountText.Visible = true;
            rewardPicture.Show(reward);
            amountText.Text = reward.GetAmount();
        }
        if (challenge.Card is not { } card)
            return;
        navigation.Visible = cardIcon.Visible = true;
        navigation.Clicked += () => GoToCardInfo(card);
        glow.SetActive(challenge is { IsChapterCompleted: true, IsCompleted: false });
    }

    static void GoToCardInfo(GameDataCard card)
    {
        var presets = CurrentPlayer.PresetManager;
        // A weapon type that the player does not have yet has no preset to fight with.
        var hasPreset = card.WeaponType is { } weapon && !presets.IsWeaponTypeLocked(weapon);
        if (hasPreset)
            presets.ChangePresetByWeaponType(card.WeaponType!);
        LirraDialogHelper.ShowCardInfoDialog(card.ID, hasPreset ? presets.ActivePreset : null);
    }
}
