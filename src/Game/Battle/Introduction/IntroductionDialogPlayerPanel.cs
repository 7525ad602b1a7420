/*
 * Fills one side from an IntroducedFighter in a single call to Show, which also starts the
 * figure's idle pose; Greet follows once the panel is on screen.
 */
namespace Quenvar.Lirra.BattleUI;

/// <summary>One side of an introduction: the fighter, his banner, name, power, rank and clan.</summary>
public sealed class IntroductionDialogPlayerPanel : Component
{
    [Element] FighterView figure = null!;
    [Element] Image banner = null!;
    [Element] Label playerName = null!;
    [Element] Label levelValue = null!;
    [Element] Label powerValue = null!;
    [Element] SceneObject pvpPanel = null!;
    [Element] Image rankIcon = null!;
    [Element] Label rating = null!;
    [Element] SceneObject clanPanel = null!;
    [Element] Icon clanBadge = null!;
    [Element] Label clanName = null!;

    [Element] public Button RankPanelButton { get; private set; } = null!;

    /// <summary>The material that draws the figure.</summary>
    public Engine.Material FigureMaterial { set => figure.Get<StageView>()!.Material = value; }

    public void Show(IntroducedFighter fighter)
    {
        playerName.Text = fighter.Name;
        levelValue.Text = $"{fighter.Level}";
        powerValue.Text = fighter.Power.ToText();
        banner.Sprite = fighter.Banner;
        // Without a rank the block is hidden, and its icon and rating keep their previous values.
        pvpPanel.SetActive(fighter.Rank != null);
        if (fighter.Rank is { } rank)
        {
            rankIcon.Sprite = rank.GetRankSpritePath();
            rating.Text = fighter.Rating.ToText();
        }
        // The name alone decides: a fighter with a badge but an empty ClanName gets no clan block.
        clanPanel.SetActive(fighter.ClanName.Length > 0);
        clanName.Text = fighter.ClanName;
        clanBadge.Symbol = fighter.ClanBadge;
        figure.Show(fighter.Look, AnimationState.Idle);
    }

    /// <summary>
    /// Returns at once: a routine of the figure waits until the avatar is ready, then plays
    /// IntroTransit.
    /// </summary>
    public void Greet() => figure.Greet();
}
