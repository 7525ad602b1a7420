using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the progress to the next rank, and how this battle has changed it.</summary>
public sealed class RankProgressionPanel : Component
{
    const float AnimateDuration = 2, FadeDuration = .6f, RankVFXScale = 2, TurnSpeed = 30;
    const int RanksPerStyle = 3;

    // The shares of the progress from which a promotion, and up to which a demotion, is near.
    const float RankUpPart = .8f, RankDownPart = .1f;

    [Element] SceneObject rankProgress = null!;
    [Element] SceneObject rankMax = null!;
    [Element] Image currentRankIcon = null!;
    [Element] Image nextRankIcon = null!;
    [Element] Image maxRankIcon = null!;
    [Element] PVPRankIconVFXController currentRankLights = null!;
    [Element] PVPRankIconVFXController nextRankLights = null!;
    [Element] PVPRankIconVFXController maxRankLights = null!;
    [Element] Label currentRankText = null!;
    [Element] Label nextRankText = null!;
    [Element] Label maxRankText = null!;
    [Element] ProgressBar rankProgressBar = null!;
    [Element] Label rankPointText = null!;
    [Element] Label maxRankPointText = null!;
    [Element] Panel rankUpVFX = null!;
    [Element] Panel rankDownVFX = null!;

    public void Play(RankProgress progress)
    {
        rankProgress.SetActive(progress.Next != null);
        rankMax.SetActive(progress.Next == null);
        var points = progress.Next == null ? maxRankPointText : rankPointText;
        points.Text = progress.Change == 0 ? "0" : progress.Change.ToChange();
        points.Color = World.Screen.Painter.FindColor(progress.Change < 0 ? "error" : "success");
        if (progress.Next is { } next)
        {
            ShowProgress(progress, next);
        }
        else
        {
            maxRankLights.ApplyVFXStyle(progress.Current.Rank / RanksPerStyle);
            maxRankIcon.Sprite = progress.Current.GetRankSpritePath();
            maxRankText.Text = progress.Current.RankName.Get();
        }
        var before = progress.Rating - progress.Change;
        this.Tween(AnimateDuration, Ease.Linear, way =>
        {
            rankProgressBar.Value = before + (progress.Rating - before) * way;
            if (way < 1)
                return;
            if (progress.Next != null)
                ShowNearness(progress);
            this.Tween(FadeDuration, Ease.Linear, faded => points.Alpha = 1 - faded);
        });
    }

    void ShowProgress(RankProgress progress, PVPRank next)
    {
        currentRankLights.ApplyVFXStyle(progress.Current.Rank / RanksPerStyle);
        nextRankLights.ApplyVFXStyle(next.Rank / RanksPerStyle);
        currentRankIcon.Sprite = progress.Current.GetRankSpritePath();
        currentRankText.Text = progress.Current.RankName.Get();
        nextRankIcon.Sprite = next.GetRankSpritePath();
        nextRankText.Text = next.RankName.Get();
        if (next.GetMissingLevel() is { } level)
            nextRankText.Text += $" · {level}";
        rankProgressBar.Min = progress.Current.PVPRatingRequire;
        rankProgressBar.Max = next.PVPRatingRequire;
        rankUpVFX.Visible = rankDownVFX.Visible = false;
        rankProgressBar.GhostValue = Math.Max(progress.Rating - progress.Change, progress.Rating);
    }

    /// <summary>The nearer a promotion or a demotion is, the larger its light behind the icon.</summary>
    void ShowNearness(RankProgress progress)
    {
        float rating = progress.Rating, down = progress.Current.PVPRatingRequire, up = progress.Next!.PVPRatingRequire;
        if (rating >= down + RankUpPart * (up - down))
            Grow(rankUpVFX, (rating - RankUpPart * up) / ((1 - RankUpPart) * up));
        if (down > 0 && rating <= down + RankDownPart * (up - down))
            Grow(rankDownVFX, ((1 + RankDownPart) * down - rating) / (RankDownPart * down));
    }

    void Grow(Panel effect, float nearness)
    {
        effect.Visible = true;
        this.Tween(FadeDuration, Ease.OutBack, way => effect.Rect.Scale = new(way * RankVFXScale * Math.Min(Math.Abs(nearness), 1)));
    }

    protected override void OnFrame() => rankUpVFX.Rect.Rotation += TurnSpeed * Clock.UnscaledDelta;
}
