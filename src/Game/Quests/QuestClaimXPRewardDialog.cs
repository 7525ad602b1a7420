namespace Quenvar.Lirra.Quests;

/// <summary>Counts up gained experience and shows a level-up. It closes by itself; a tap or key shortens its pauses.</summary>
public sealed class QuestClaimXPRewardDialog : BaseProgressDialog
{
    const float XpAnimateTime = 1, LuckyHourPause = 1, ShowingTime = 2, LevelUpShowingTime = 3;

    [Element] PointerTarget tap = null!;
    [Element] SceneObject xpIncreaseContent = null!;
    [Element] SceneObject levelUpContent = null!;
    [Element] ProgressBar xpBar = null!;
    [Element] Label xpGain = null!;
    [Element] Label xpAmount = null!;
    [Element] SceneObject luckyBonus = null!;
    [Element] Label currentLevel = null!;
    [Element] SceneObject levelShield = null!;
    [Element] Label level = null!;
    [Element] Label hpBefore = null!;
    [Element] Label hpAfter = null!;
    [Element] Label energyGain = null!;
    long before, withoutBonus, after;
    int levelBefore, levelAfter;
    bool isTapped;

    /// <param name="xpReward">Already added to the profile.</param>
    /// <param name="isFromQuest">Only quests have a lucky hour.</param>
    public void Init(long xpReward, bool isFromQuest = false)
    {
        var data = GameData.Current;
        after = CurrentPlayer.Profile.XP;
        before = after - xpReward;
        levelAfter = CurrentPlayer.Profile.Level;
        levelBefore = data.GetPlayerLevelByXP(before)?.PlayerLevel ?? 1;
        // At the level cap the bar shows the last level, and is full.
        xpBar.Min = data.GetMinimumXPRequireToLevelUp(Math.Min(levelBefore, data.MaxPlayerLevel - 1));
        xpBar.Max = data.GetMinimumXPRequireToLevelUp(Math.Min(levelBefore + 1, data.MaxPlayerLevel));
        xpBar.GhostValue = Math.Min(after, xpBar.Max);
        var multiplier = isFromQuest ? data.GetLuckyMultiplier(LuckyHourType.QuestXP, BackendService.Instance.ServerDateTime) : 1;
        withoutBonus = before + xpReward / multiplier;
        xpGain.Text = "quest/claim-xp-reward-dialog/got-exp".Format("BDFF7E", (withoutBonus - before).ToText());
        luckyBonus.SetActive(withoutBonus < after);
        currentLevel.Text = $"{levelBefore}";
        level.Text = $"{levelAfter}";
        hpBefore.Text = data.GetCharacterHp(levelBefore).ToText();
        hpAfter.Text = data.GetCharacterHp(levelAfter).ToText();
        var newLevels = Enumerable.Range(levelBefore + 1, levelAfter - levelBefore);
        energyGain.Text = $"+{newLevels.Sum(reached => data.GetPlayerLevelByLevel(reached)?.LevelUpEnergyGain ?? 0)}";
        levelUpContent.SetActive(false);
        SetXp(before);
    }

    protected override void OnWake()
    {
        base.OnWake();
        tap.PointerClicked += _ => isTapped = true;
        WhileAlive<Action<Key>>(_ => isTapped = true, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
    }

    /// <summary>Starts again after another screen has hidden this one, because that stops the count.</summary>
    protected override void OnEnable() => StartRoutine(AnimateXpBar());

    IEnumerator AnimateXpBar()
    {
        yield return Count(before, withoutBonus);
        if (withoutBonus < Math.Min(after, (long)xpBar.Max))
        {
            yield return WaitOrTap(LuckyHourPause);
            this.Tween(.3f, Ease.OutCubic, done => luckyBonus.Rect.Scale = new(float.Lerp(1.8f, 1, done)));
            yield return Count(withoutBonus, after);
        }
        yield return WaitOrTap(levelAfter > levelBefore ? ShowingTime / 4 : ShowingTime);
        if (levelAfter > levelBefore)
        {
            InterfaceSounds.Play("LevelUp");
            xpIncreaseContent.SetActive(false);
            levelUpContent.SetActive(true);
            Celebrate();
            yield return this.Tween(.34f, Ease.OutBack, done => levelShield.Rect.Scale = new(2 - done));
            yield return WaitOrTap(LevelUpShowingTime);
        }
        if (levelAfter == GameData.Current.MaxPlayerLevel)
            LirraDialogHelper.ShowMessage("quest/quest-reached-max-level-dialog/title".Get(),
                "quest/quest-reached-max-level-dialog/message".Get(), Finish);
        else
            Finish();
    }

    /// <summary>Counts no further than the end of the bar.</summary>
    IEnumerator Count(long from, long to) => InterfaceSounds.During("CounterUp",
        this.Tween(XpAnimateTime, Ease.Linear, done => SetXp(from + (long)((Math.Min(to, (long)xpBar.Max) - from) * done))));

    Wait WaitOrTap(float seconds)
    {
        var end = Clock.UnscaledTime + seconds;
        isTapped = false;
        return Wait.Until(() => isTapped || Clock.UnscaledTime > end);
    }

    void SetXp(long value)
    {
        var shown = Math.Min(value, (long)xpBar.Max);
        xpBar.Value = shown;
        xpBar.Style = shown >= xpBar.Max ? "progressReady" : "progress";
        xpAmount.Text = $"{(shown - (long)xpBar.Min).ToText()} / {((long)(xpBar.Max - xpBar.Min)).ToText()}";
    }

    /// <summary>Works like a tap: only the dialog's own sequence closes it.</summary>
    public override void OnBackButton()
    {
        if (BackKey.Instance.IsAllowed)
            isTapped = true;
        else
            ShowCannotGoBack();
    }
}
