namespace Quenvar.Lirra.LootBoxes;

/// <summary>Announces boxes that the player has just got, and offers to open the first at once.</summary>
public sealed class ReceivedLootBoxDialog : BaseLootBoxDialog
{
    const float DropSeconds = .5f, DropHeight = 2.5f, SwayDegrees = 14;

    [Element] Label lootBoxName = null!;
    [Element] Label amountText = null!;
    [Element] Button infoButton = null!;
    PlayerLootBox box = null!;
    LootBoxItem model = null!;

    [Element] public LootBoxRenderer LootBoxRenderer { get; private set; } = null!;
    [Element] public Button OpenNowButton { get; private set; } = null!;
    [Element] public Button CloseButton { get; private set; } = null!;

    public void Init(IReadOnlyList<PlayerLootBox> boxes, Action? redirect = null)
    {
        box = boxes[0];
        var record = box.GetGameData();
        Redirect = redirect;
        lootBoxName.Text = record.LocalizationName.Get();
        amountText.Text = $"x{boxes.Count}";
        model = LootBoxRenderer.Add(record);
        model.Position = new(0, DropHeight, 0);
        CloseButton.Clicked += OnBackButton;
        infoButton.Clicked += () => LootBoxInfoDialog.Show(record);
        OpenNowButton.Clicked += OnClickOpenNow;
    }

    void OnClickOpenNow()
    {
        if (OpenLootBox(box))
            LirraAnalyticsLootBox.Instance.LogLootBoxOpenNowButton(box);
    }

    protected override void OnStart() => StartRoutine(Arrive());

    IEnumerator Arrive()
    {
        yield return Wait.Until(() => model.IsReady && !DialogManager.IsTransitionRunning);
        Object.Add<LootBoxSoundPlayer>();
        yield return this.Tween(DropSeconds, Ease.In, done => model.Position = new(0, DropHeight * (1 - done), 0));
        InterfaceSounds.Play("LootBoxLanding");
        yield return this.Tween(DropSeconds / 2, Ease.Linear, done => model.Squash = .14f * MathF.Sin(done * MathF.PI));
    }

    protected override void OnFrame() => model.Yaw = SwayDegrees * MathF.Sin((float)Clock.UnscaledTime * .8f);

    public override void OnBackButton()
    {
        base.OnBackButton();
        if (IsClosing)
            Redirect?.Invoke();
    }
}
