using Quenvar.Forge;
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.BattleUI;

/// <summary>What the introduction shows of a fighter. The clan is hidden without a name, the rating without a rank.</summary>
public sealed record IntroducedFighter(string Name, int Level, Look Look)
{
    public int Power { get; init; }
    public long Rating { get; init; }
    public PVPRank? Rank { get; init; }
    public string ClanName { get; init; } = "";

    /// <summary>The icon of the clan's badge.</summary>
    public string ClanBadge { get; init; } = "";

    /// <summary>The picture of his banner; empty for the plain colour of his side.</summary>
    public string Banner { get; init; } = "";
}

/// <summary>Who fights whom: first the opponent, then the player's own fighter.</summary>
public sealed class IntroductionDialog : LirraDialog
{
    const float FirstDuration = 1.5f, SecondDuration = 2, ArenaUploadDuration = .3f;

    /// <summary>Clips the player's figure to his half of the screen.</summary>
    readonly Engine.Material halfMaterial = new("versus");

    [Element] IntroductionDialogPlayerPanel playerPanel = null!;
    [Element] IntroductionDialogPlayerPanel opponentPanel = null!;
    [Element] Label versus = null!;
    [Element] SceneObject playerSide = null!;
    bool coversStage;

    protected override void OnWake()
    {
        base.OnWake();
        playerSide.SetActive(false);
        versus.Visible = false;
        playerPanel.FigureMaterial = halfMaterial;
        playerPanel.RankPanelButton.Clicked += PVPRankInfoDialog.ShowInBattle;
        opponentPanel.RankPanelButton.Clicked += PVPRankInfoDialog.ShowInBattle;
    }

    public void ShowOpponentInfo(IntroducedFighter fighter) => Show(opponentPanel, fighter);

    public void ShowPlayerInfo(IntroducedFighter fighter)
    {
        playerSide.SetActive(true);
        versus.Visible = true;
        Show(playerPanel, fighter);
        this.Tween(.36f, Ease.OutCubic, way =>
        {
            playerSide.Rect.Shift = new((way - 1) * 1200, 0);
            halfMaterial.Set("shift", playerSide.Rect.Shift.X / World.Screen.Size.X);
            // The rank ladder hides this dialog, which would stop the slide half way.
            playerPanel.RankPanelButton.Interactable = opponentPanel.RankPanelButton.Interactable = way >= 1;
        });
        this.Tween(.32f, Ease.OutBack, way => versus.Rect.Scale = new(2.2f - 1.2f * way));
    }

    static void Show(IntroductionDialogPlayerPanel panel, IntroducedFighter fighter)
    {
        panel.Show(fighter);
        InterfaceSounds.Play("BannerTransition");
    }

    /// <summary>Plays the whole introduction. The caller waits for it.</summary>
    /// <param name="canWait">No other player waits for the fight, so an open rank ladder delays it instead of being closed.</param>
    public IEnumerator Play(IntroducedFighter player, IntroducedFighter opponent, bool canWait)
    {
        ShowOpponentInfo(opponent);
        yield return Wait.Until(() => IsActive);
        opponentPanel.Greet();
        yield return Wait.Seconds(FirstDuration);
        ShowPlayerInfo(player);
        // The dialog covers the arena, which is not drawn meanwhile to save time for the two large figures.
        coversStage = true;
        yield return Wait.Seconds(SecondDuration);
        coversStage = false;
        // Behind the dialog, the arena's models are uploaded again if they were unloaded.
        yield return Wait.Seconds(ArenaUploadDuration);
        if (canWait)
            yield return Wait.Until(() => !IsAlive || DialogManager.Instance.GetDialogByType<PVPRankInfoDialog>() == null);
        if (DialogManager.Instance.GetDialogByType<PVPRankInfoDialog>() is { } ladder)
            DialogManager.Instance.CloseAll(ladder);
        Close();
    }

    protected override void OnFrame() => World.IsStageCovered |= coversStage;

    /// <summary>Does nothing: the fight begins by itself.</summary>
    public override void OnBackButton() { }
}
