using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Quests;

/// <summary>A quest's experience, or why there is none: the daily limit or the level cap.</summary>
public sealed class QuestExpPanel : Component
{
    [Element] SceneObject expActivePanel = null!;
    [Element] Label expText = null!;
    [Element] Label limitText = null!;

    public void SetExp(int exp)
    {
        var isAtCap = CurrentPlayer.Profile.Level >= GameData.Current.MaxPlayerLevel;
        limitText.Visible = isAtCap || CurrentPlayer.Profile.IsDailyXPLimit();
        limitText.Text = (isAtCap ? "common/misc/max" : "quest/common/xp-daily-limit").Get();
        expActivePanel.SetActive(!limitText.Visible);
        expText.Text = $"+{exp.ToText()}";
    }
}

/// <summary>A quest's box; a click lists what it may hold.</summary>
public sealed class QuestLootBoxInfoButton : Button
{
    [Element] Image lootboxImage = null!;
    GameDataLootbox? box;

    public void SetLootBoxInfo(string lootBoxID)
    {
        box = GameData.Current.GetGameDataLootBoxByID(lootBoxID);
        lootboxImage.Sprite = box?.GetIconPath(isMale: true) ?? "";
    }

    public void ShowInfo()
    {
        if (box != null)
            LootBoxInfoDialog.Show(box);
    }

    protected override void Operate()
    {
        base.Operate();
        ShowInfo();
    }
}

/// <summary>A bar with its "2/5". It turns green when full, and runs up to a value that rises while it is shown.</summary>
public sealed class QuestProgressBarController : Component
{
    const float IncreaseAnimationTime = .6f;

    [Element] ProgressBar progressBar = null!;
    [Element] Label progressText = null!;
    Routine? rising;
    object? shownFor;

    /// <summary>Layout attribute: the text stands to the right of the bar instead of above its end.</summary>
    public bool IsTextBeside
    {
        set
        {
            if (!value)
                return;
            progressText.Align = TextAlign.Start;
            progressText.Rect.Shape = new()
            {
                AnchorMin = new(1, .5f), AnchorMax = new(1, .5f), Pivot = new(0, .5f), Position = new(24, 0), SizeDelta = new(200, 40),
            };
        }
    }

    /// <param name="subject">What the progress belongs to: the bar does not run from one subject's value to another's.</param>
    public void Show(object subject, int progress, int amount)
    {
        rising?.Stop();
        var from = progressBar.Value;
        var to = Math.Clamp(progress, 0, amount);
        progressBar.Max = amount;
        if (subject == shownFor && to > from && IsActive)
            rising = this.Tween(IncreaseAnimationTime, Ease.OutCubic, done => SetValue(float.Lerp(from, to, done), amount));
        else
            SetValue(to, amount);
        shownFor = subject;
    }

    void SetValue(float value, int amount)
    {
        progressBar.Value = value;
        progressBar.Style = value >= amount ? "progressReady" : "progress";
        progressText.Text = $"{((int)value).ToText()}/{amount.ToText()}";
    }
}

/// <summary>
/// The light behind a finished quest's box, in the colour of its level: a glow, rays while it unlocks, both pulsing when it is open.
/// </summary>
public sealed class QuestElementVfxController : Component
{
    [Element] Panel glow = null!;
    [Element] Panel rays = null!;
    QuestState state;

    public void SetVfxByQuestState(QuestState questState, QuestLevel level)
    {
        state = questState;
        glow.Visible = state != QuestState.Active;
        rays.Visible = state is QuestState.Waiting or QuestState.Unlocked;
        glow.Tint = rays.Tint = QuestUIConfig.GetColor(level);
    }

    protected override void OnFrame()
    {
        var time = (float)Clock.UnscaledTime;
        var isOpen = state == QuestState.Unlocked;
        rays.Rect.Rotation = time * (isOpen ? -18 : -6);
        rays.Alpha = isOpen ? 1 : .45f;
        glow.Alpha = isOpen ? .8f + .2f * MathF.Sin(time * 3) : .55f;
    }
}

static class FadeIns
{
    const float Duration = .25f, Drop = 36;

    /// <summary>Lets a row drop into its place and appear, after a delay.</summary>
    public static Routine FadeIn(this Component row, float delay = 0)
    {
        var group = row.Object.GetOrAdd<CanvasGroup>();
        // On the dialog manager: a routine of the row would stop half way when its dialog is hidden.
        return DialogManager.Instance.Tween(delay + Duration, Ease.Linear, done =>
        {
            if (!row.IsAlive)
                return;
            group.Alpha = Ease.OutCubic.At(Math.Clamp((done * (delay + Duration) - delay) / Duration, 0, 1));
            row.Rect.Shift = new(0, Drop * (1 - group.Alpha));
        });
    }
}
