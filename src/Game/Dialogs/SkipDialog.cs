namespace Quenvar.Lirra.Dialogs;

/// <summary>A skip button over a sequence that plays behind it.</summary>
public sealed class SkipDialog : LirraDialog
{
    [Element] Button skipButton = null!;
    Action? skipCallback;

    public bool Skipped { get; private set; }

    public void Init(Action? skipCallback) => this.skipCallback = skipCallback;

    protected override void OnWake()
    {
        base.OnWake();
        skipButton.Clicked += Skip;
    }

    public override void OnBackButton() => Skip();

    void Skip()
    {
        if (Skipped)
            return;
        Skipped = true;
        ExitStatus = DialogExitStatus.SkipButton;
        Close();
        skipCallback?.Invoke();
    }
}
