namespace Quenvar.Lirra.LootBoxes;

/// <summary>Opens the player's loot boxes from the main menu, and counts them.</summary>
public sealed class LootBoxButton : MenuButton
{
    public override int GetNotificationCount() => LootBoxManager.PlayerLootBoxes.Count;
    protected override void OnClicked() => DialogManager.Show<LootBoxDialog>();
}

/// <summary>Takes the free box, or counts down to the next one.</summary>
public sealed class DailyRewardsButton : MenuButton
{
    CountdownTimer timer = null!;

    static TimeSpan Cooldown => CurrentPlayer.Data.GetRemainingDailyRewardCooldownTime(DailyRewardType.LootBox);

    public override int GetNotificationCount() => Cooldown > TimeSpan.Zero ? 0 : 1;
    protected override void OnClicked() => LootBoxManager.GetFreeLootBox(Refresh);

    protected override void OnWake()
    {
        base.OnWake();
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => Button.Text = left.ToText();
        timer.TimerFinished += Refresh;
    }

    public override void Refresh()
    {
        base.Refresh();
        Button.Interactable = Cooldown == TimeSpan.Zero;
        if (!Button.Interactable)
        {
            timer.StartCountdown(Cooldown);
            return;
        }
        timer.Stop();
        Button.Text = "lootbox/mainmenu/free".Get();
    }
}
