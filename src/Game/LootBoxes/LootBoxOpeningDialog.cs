namespace Quenvar.Lirra.LootBoxes;

/// <summary>The box rattles, its lid flies open and the camera dives into the light. It cannot be left.</summary>
public sealed class LootBoxOpeningDialog : LirraDialog
{
    const float RattleSeconds = .4f, LidSeconds = .35f, DiveSeconds = .65f, DiveShare = .3f;

    [Element] LootBoxRenderer openingRenderer = null!;
    [Element] Panel light = null!;
    [Element] Panel beams = null!;
    [Element] Panel sparks = null!;
    OpenedLootBox opened = null!;
    Action? redirect;

    public void Init(OpenedLootBox opened, Action? redirect) => (this.opened, this.redirect) = (opened, redirect);

    protected override void OnStart() => StartRoutine(PlayAnimation(opened.Box.GetGameData()));

    /// <summary>If a screen above has hidden this one, the animation has stopped, and the rewards follow at once.</summary>
    protected override void OnEnable()
    {
        if (IsOpened)
            ShowRewards();
    }

    IEnumerator PlayAnimation(GameDataLootbox record)
    {
        var model = openingRenderer.Add(record);
        light.Tint = beams.Tint = sparks.Tint = model.FXColor with { A = 0 };
        yield return Wait.Until(() => model.IsReady && !DialogManager.IsTransitionRunning);
        this.Tween(LootBoxSoundPlayer.DelaySeconds, Ease.InCubic, done => model.Symbol.AlphaControl = done);
        yield return Rattle(model, LootBoxSoundPlayer.DelaySeconds, 3);
        InterfaceSounds.Play(LootBoxSoundPlayer.GetOpeningSound(record.LootBoxModelType));
        // The majestic sound swells before its first stroke.
        yield return Rattle(model, record.LootBoxModelType == LootBoxType.Majestic ? 2 * RattleSeconds : RattleSeconds / 4, 7);
        this.Tween(LidSeconds, Ease.OutBack, done => (model.Lid, model.Squash) = (done, .12f * (1 - done)));
        var distance = openingRenderer.Distance;
        yield return this.Tween(LidSeconds + DiveSeconds, Ease.Linear, done =>
        {
            var burst = Ease.OutCubic.At(done);
            light.Alpha = burst;
            beams.Alpha = burst;
            sparks.Alpha = 1 - done * done;
            light.Rect.Scale = new(1 + 2 * burst);
            sparks.Rect.Scale = new(.3f + 2 * burst);
            beams.Rect.Scale = new(.7f + 1.6f * burst);
            beams.Rect.Rotation = -12 * done;
            openingRenderer.Distance = distance * (1 - DiveShare * Ease.InCubic.At(done));
        });
        ShowRewards();
    }

    void ShowRewards()
    {
        DialogManager.Show<LootBoxRewardDialog>(dialog => dialog.Init(opened, redirect));
        Close();
    }

    Routine Rattle(LootBoxItem model, float seconds, float degrees) => this.Tween(seconds, Ease.Linear, done =>
    {
        var swing = done < 1 ? MathF.Sin(done * seconds * 45) : 0;
        model.Roll = degrees * swing * done;
        model.Lid = .008f * degrees * Math.Abs(swing);
        model.Squash = .015f * degrees * done;
    });

    public override void OnBackButton() => ShowCannotGoBack();
    public override bool IsCloseAllowed() => false;
}
