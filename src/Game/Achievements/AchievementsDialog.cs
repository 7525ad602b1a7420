using Quenvar.Lirra.Quests;

namespace Quenvar.Lirra.Achievements;

/// <summary>Lists the player's current level in each slot of achievements.</summary>
public sealed class AchievementsDialog : LirraDialog
{
    const float FadeInInterval = .25f;

    [Element] VirtualList<PlayerAchievement> list = null!;
    [Element] Label emptyText = null!;

    protected override void OnCreated()
    {
        Follow(Refresh, AchievementsManager.Achievements.Changed);
        Refresh();
        list.Update();
        foreach (var row in list.Rows)
            row.FadeIn((row.Index + 1) * FadeInInterval);
    }

    void Refresh()
    {
        list.Items = AchievementsManager.VisibleAchievements;
        emptyText.Visible = list.Items.Count == 0;
    }
}

public sealed class AchievementsListItem : ListRow<PlayerAchievement>
{
    [Element] Panel background = null!;
    [Element] Image achievementIcon = null!;
    [Element] Label achievementName = null!;
    [Element] Label achievementDescription = null!;
    [Element] Label achievementLevel = null!;
    [Element] QuestProgressBarController progress = null!;
    [Element] Label rewardsHardCurrency = null!;
    [Element] Label rewardsSoftCurrency = null!;
    [Element] Button claimButton = null!;

    protected override void OnWake() => claimButton.Clicked += Claim;

    protected override void OnShown(PlayerAchievement achievement)
    {
        var data = achievement.GetAchievementGameData()!;
        claimButton.Visible = achievement.IsCompleted();
        background.State = claimButton.Visible ? ControlState.Selected : ControlState.Normal;
        achievementIcon.Sprite = data.GetSpritePath();
        achievementName.Text = data.LocalizationName.Get();
        achievementDescription.Text = data.LocalizationDesc.Format(data.AchievementObjectiveValue.ToText());
        achievementLevel.Text = $"{"common/misc/level".Get()} {data.AchievementLevel}";
        progress.Show(achievement, achievement.AchievementProgress, data.AchievementObjectiveValue);
        rewardsHardCurrency.Text = data.HardCurrencyReward.ToText();
        rewardsSoftCurrency.Text = data.SoftCurrencyReward.ToText();
    }

    /// <summary>Asks through the dialog, because the list may give this row to another achievement before the reply.</summary>
    void Claim()
    {
        var data = Item.GetAchievementGameData()!;
        var before = CurrentPlayer.Profile;
        Object.GetInParents<AchievementsDialog>()!.Ask(new ClaimAchievement(data.AchievementId), _ =>
        {
            LirraAnalyticsAchievement.Instance.LogAchievementClaimed(data, before);
            InterfaceSounds.Play("QuestAndAchievementComplete");
            DialogManager.Show<AchievementRewardDialog>(dialog => dialog.SetData(data));
        });
    }
}

/// <summary>Shows the rewards of a claimed achievement.</summary>
public sealed class AchievementRewardDialog : LirraModalDialog
{
    [Element] Image achievementIcon = null!;
    [Element] Label achievementName = null!;
    [Element] RewardItemPanel rewards = null!;
    [Element] Button closeButton = null!;

    public void SetData(GameDataAchievement achievement)
    {
        achievementIcon.Sprite = achievement.GetSpritePath();
        achievementName.Text = achievement.LocalizationName.Get();
        rewards.Init(achievement.GetRewardData());
        closeButton.Clicked += Close;
    }
}

public sealed class AchievementButton : MenuButton
{
    public override int GetNotificationCount() => AchievementsManager.VisibleAchievements.Count(achievement => achievement.IsCompleted());

    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, AchievementsManager.Achievements.Changed);
    }

    protected override void OnClicked() => DialogManager.Show<AchievementsDialog>();
}
