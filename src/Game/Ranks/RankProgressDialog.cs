using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Ranks;

/// <summary>A rank-up that the ladder has yet to show.</summary>
public sealed record RankUpData(PVPRank RankBeforeBattle, PVPRank RankAfterBattle);

/// <summary>Animates a rank change step by step. A rank-up ends with the next rank and a button; all else closes by itself.</summary>
public sealed class RankProgressDialog : BaseProgressDialog
{
    const float DelayBefore = 1, DelayAfter = 2, InfoShowingTime = 1;

    [Element] AvatarBackdrop backdrop = null!;
    [Element] Image rankFlag = null!;
    [Element] Image aura = null!;
    [Element] Image rankIcon = null!;
    [Element] Label title = null!;
    [Element] Label rankName = null!;
    [Element] Label rankNameIndex = null!;
    [Element] SceneObject rankUpInfoPanel = null!;
    [Element] SceneObject progressPanel = null!;
    [Element] Image nextRankIcon = null!;
    [Element] Label nextRankText = null!;
    [Element] Label ratingRequire = null!;
    [Element] Label maxRankText = null!;
    [Element] Button nextButton = null!;
    PVPRank rankBefore = null!, rankAfter = null!;

    bool IsUp => rankAfter.Rank > rankBefore.Rank;

    /// <param name="useUIBackground">Keeps the player's background; otherwise the old rank's arena and its light are shown.</param>
    public void Init(PVPRank before, PVPRank after, bool useUIBackground = false)
    {
        rankBefore = before;
        rankAfter = after;
        (var key, title.Style) = Math.Sign(after.Rank - before.Rank) switch
        {
            > 0 => ("rank/progress-dialog/title-increased", "round"),
            < 0 => ("rank/progress-dialog/title-decreased", "defeat"),
            _ => ("pvp-rank-info/rank-held", "draw"),
        };
        title.Text = key.Get();
        if (!useUIBackground && FighterStudio.Instance.Arenas.Find($"{before.Scene}") is { } arena)
        {
            backdrop.Scene = $"{before.Scene}";
            Stage.Light = ArenaStage.LightOf(arena.Look.Light);
        }
        rankUpInfoPanel.SetActive(false);
        nextButton.Visible = false;
        Show(before);
    }

    protected override void OnWake()
    {
        base.OnWake();
        nextButton.Clicked += Leave;
    }

    protected override void OnActive()
    {
        base.OnActive();
        StartRoutine(ProcessToNextRank());
    }

    void Show(PVPRank rank)
    {
        rankIcon.Sprite = rank.GetRankSpritePath();
        rankFlag.Sprite = rank.GetRankFlagSpritePath();
        var name = rank.RankName.Get();
        (rankName.Text, rankNameIndex.Text) =
            name.LastIndexOf(' ') is > 0 and var space ? (name[..space], name[(space + 1)..]) : (name, "");
        aura.Sprite = rank.GetIconRankAuraSpritePath();
    }

    IEnumerator ProcessToNextRank()
    {
        if (rankAfter.Rank != rankBefore.Rank)
        {
            InterfaceSounds.Play(IsUp ? "PVPRankUp" : "PVPRankDown");
            yield return Wait.RealSeconds(DelayBefore);
            if (IsUp)
                Celebrate();
        }
        for (var rank = rankBefore.Rank; rank != rankAfter.Rank;)
        {
            rank += IsUp ? 1 : -1;
            yield return this.Tween(.2f, Ease.InCubic, done => rankIcon.Rect.Scale = new(1 - done));
            Show(GameData.Current.GetPVPRankByValue(rank) ?? rankAfter);
            yield return this.Tween(.5f, Ease.OutBack, done => rankIcon.Rect.Scale = new(done));
        }
        if (!IsUp)
        {
            yield return Wait.RealSeconds(DelayAfter);
            Finish();
            yield break;
        }
        CurrentPlayer.Player.RankUpData = new(rankBefore, rankAfter);
        ShowNext(GameData.Current.GetPVPRankByValue(rankAfter.Rank + 1));
        yield return Wait.RealSeconds(InfoShowingTime);
        nextButton.Visible = true;
    }

    void ShowNext(PVPRank? next)
    {
        rankUpInfoPanel.SetActive(true);
        progressPanel.SetActive(next != null);
        maxRankText.Visible = next == null;
        if (next == null)
            return;
        nextRankIcon.Sprite = next.GetRankSpritePath();
        nextRankText.Text = "pvp-rank-info/next-rank-format".Format(next.RankName.Get());
        ratingRequire.Text = "energy/amount-text-format".Format(
            CurrentPlayer.Profile.PVPRating.ToText(), next.GetMissingLevel() ?? next.PVPRatingRequire.ToText(), "FFE08AFF");
    }

    /// <summary>The back key only works once the next button shows.</summary>
    public override void OnBackButton()
    {
        if (nextButton.Visible)
            Leave();
    }

    /// <summary>The film about a new arena plays first, unless the player has seen it.</summary>
    void Leave()
    {
        nextButton.Visible = false;
        if (rankAfter.RankUpCutscene is not { } film || CutscenesPlayer.Instance.Play(film) is not { } shown)
        {
            Finish();
            return;
        }
        var resumeMusic = MainBGMPlayer.Interrupt();
        // Both leave together, so that this dialog does not show again after the film.
        shown.DialogClosing += _ => Finish();
        shown.DialogClosed += _ => resumeMusic();
    }
}
