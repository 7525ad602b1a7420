namespace Quenvar.Lirra.Quests;

/// <summary>Counts up what the player has learned, and celebrates a new level. It goes by itself, or with a tap.</summary>
public sealed class QuestClaimXPRewardDialog : BaseProgressDialog
{
    const float XpAnimateTime = 1, ShowingTime = 2, LevelUpShowingTime = 3;

    [Element] PointerTarget tap = null!;
    [Element] SceneObject xpIncreaseContent = null!;
    [Element] SceneObject levelUpContent = null!;
    [Element] ProgressBar xpBar = null!;
    [Element] Label xpGain = null!;
    [Element] Label xpAmount = null!;
    [Element] Label currentLevel = null!;
    [Element] SceneObject levelShield = null!;
    [Element] Label level = null!;
    [Element] Label hpGain = null!;
    [Element] Label energyGain = null!;
    long before, after;
    int levelBefore, levelAfter;
    bool isTapped;

    /// <param name="xpReward">What the player has got already.</param>
    public void Init(long xpReward)
    {
        var data = GameData.Current;
        (after, before) = (CurrentPlayer.Profile.XP, CurrentPlayer.Profile.XP - xpReward);
        (levelAfter, levelBefore) = (CurrentPlayer.Profile.Level, data.GetPlayerLevelByXP(before)?.PlayerLevel ?? 1);
        xpBar.Min = data.GetMinimumXPRequireToLevelUp(levelBefore);
        xpBar.Max = data.GetMinimumXPRequireToLevelUp(Math.Min(levelBefore + 1, data.MaxPlayerLevel));
        xpBar.GhostValue = Math.Min(after, xpBar.Max);
        xpGain.Text = "quest/claim-xp-reward-dialog/got-exp".Format("BDFF7E", xpReward.ToText());
        currentLevel.Text = $"{levelBefore}";
        level.Text = $"{levelAfter}";
        hpGain.Text = data.GetCharacterHp(levelAfter).ToText();
        energyGain.Text = $"+{Enumerable.Range(levelBefore + 1, levelAfter - levelBefore).Sum(reached => data.GetPlayerLevelByLevel(reached)?.LevelUpEnergyGain ?? 0)}";
        levelUpContent.SetActive(false);
        SetXp(before);
    }

    protected override void OnWake()
    {
        base.OnWake();
        tap.PointerClicked += _ => isTapped = true;
    }

    protected override void OnActive()
    {
        base.OnActive();
        StartRoutine(AnimateXpBar());
    }

    IEnumerator AnimateXpBar()
    {
        yield return InterfaceSounds.During("CounterUp", this.Tween(XpAnimateTime, Ease.Linear, way => SetXp(before + (long)((after - before) * way))));
        yield return Linger(levelAfter > levelBefore ? ShowingTime / 4 : ShowingTime);
        if (levelAfter > levelBefore)
        {
            InterfaceSounds.Play("LevelUp");
            xpIncreaseContent.SetActive(false);
            levelUpContent.SetActive(true);
            yield return this.Tween(.34f, Ease.OutBack, way => levelShield.Rect.Scale = new(2 - way));
            yield return Linger(LevelUpShowingTime);
        }
        if (levelAfter == GameData.Current.MaxPlayerLevel)
            LirraDialogHelper.ShowMessage("quest/quest-reached-max-level-dialog/title".Get(), "quest/quest-reached-max-level-dialog/message".Get(), Close);
        else
            Close();
    }

    Wait Linger(float seconds)
    {
        var end = Clock.RealTime + seconds;
        isTapped = false;
        return Wait.Until(() => isTapped || Clock.RealTime > end);
    }

    void SetXp(long value)
    {
        var shown = Math.Min(value, (long)xpBar.Max);
        xpBar.Value = shown;
        xpAmount.Text = $"{shown.ToText()} / {((long)xpBar.Max).ToText()}";
    }

    /// <summary>It is over soon enough.</summary>
    public override void OnBackButton() => isTapped = true;
}
