using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The way to the next rank, and how far this battle has led on it.</summary>
public sealed class RankProgressionPanel : Component
{
    const float AnimateDuration = 2;
    const int RanksPerStyle = 3;

    // The parts of the way in which a rank seems near, or in danger.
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

    public void Play(RankProgress progress)
    {
        rankProgress.SetActive(progress.Next != null);
        rankMax.SetActive(progress.Next == null);
        if (progress.Next is not { } next)
        {
            maxRankLights.ApplyVFXStyle(progress.Current.Rank / RanksPerStyle);
            (maxRankIcon.Sprite, maxRankText.Text) = (progress.Current.GetRankSpritePath(), progress.Current.RankName.Get());
            return;
        }
        currentRankLights.ApplyVFXStyle(progress.Current.Rank / RanksPerStyle);
        nextRankLights.ApplyVFXStyle(next.Rank / RanksPerStyle);
        (currentRankIcon.Sprite, currentRankText.Text) = (progress.Current.GetRankSpritePath(), progress.Current.RankName.Get());
        (nextRankIcon.Sprite, nextRankText.Text) = (next.GetRankSpritePath(), next.RankName.Get());
        (rankProgressBar.Min, rankProgressBar.Max) = (progress.Current.PVPRatingRequire, next.PVPRatingRequire);
        var before = progress.Rating - progress.Change;
        rankProgressBar.GhostValue = Math.Max(before, progress.Rating);
        this.Tween(AnimateDuration, Ease.Linear, way =>
        {
            rankProgressBar.Value = before + (progress.Rating - before) * way;
            if (way >= 1)
                ShowNearness(progress);
        });
    }

    /// <summary>The rank that is near comes forward.</summary>
    void ShowNearness(RankProgress progress)
    {
        float way = progress.Rating - progress.Current.PVPRatingRequire, whole = Math.Max(1, progress.Next!.PVPRatingRequire - progress.Current.PVPRatingRequire);
        nextRankIcon.Rect.Scale = new(way >= whole * RankUpPart ? 1.15f : 1);
        currentRankIcon.Rect.Scale = new(way <= whole * RankDownPart && progress.Current.PVPRatingRequire > 0 ? 1.15f : 1);
    }
}
