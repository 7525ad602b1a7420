namespace Quenvar.Lirra.Campaign;

/// <summary>A chapter on the map: its kind, whether it is open or won, its challenge marks, its difficulty and its power.</summary>
public sealed class ChapterNodeButton : Button
{
    [Element] Label numberText = null!;
    [Element] Icon kindIcon = null!;
    [Element] Label townName = null!;
    [Element] Label difficultyText = null!;
    [Element] Label recommendedPowerText = null!;
    [Element] SceneObject highlight = null!;
    [Element] ChapterNodeChallengePanel challengePanel = null!;
    bool isClickable = true;

    /// <summary>Clicked while the chapter may be opened.</summary>
    public event Action? Opened;

    public ChapterNodeData Chapter { get; private set; } = null!;

    /// <summary>Hangs below the node, with the recommended power.</summary>
    [Element] public Row PowerPanel { get; private set; } = null!;

    /// <summary>Unlike <see cref="ChapterNodeData.CanPlay"/>, an episode's first chapter must be current or completed.</summary>
    public bool CanOpen => isClickable && (Chapter.IsCompleted(CurrentPlayer.Data)
        || Chapter.Previous?.IsCompleted(CurrentPlayer.Data) == true || Chapter == CurrentPlayer.CampaignManager.GetCurrentChapterNode());

    public void SetClickable(bool isClickable) => this.isClickable = isClickable;

    public void SetNode(ChapterNodeData chapter)
    {
        Chapter = chapter;
        Object.Name = $"chapter {chapter.ChapterID}";
        numberText.Text = chapter.Data.NodeName;
        townName.Text = chapter.Data.LocalizationName.Get();
        var type = chapter.Data.ChapterType;
        kindIcon.Symbol = type switch { CampaignChapterType.Boss => "skull", CampaignChapterType.Special => "star", _ => "" };
        kindIcon.Visible = kindIcon.Symbol != "";
        numberText.FontSize = kindIcon.Visible ? 22 : type == CampaignChapterType.Large ? 56 : 44;
        recommendedPowerText.Text = chapter.Data.RecommendedPower.ToText();
        Clicked += () =>
        {
            if (CanOpen)
                Opened?.Invoke();
        };
    }

    public void RefreshUI()
    {
        var player = CurrentPlayer.Data;
        var state = Chapter.IsCompleted(player) ? "won" : Chapter.CanPlay(player) ? "open" : "closed";
        Style = $"node{Chapter.Data.ChapterType}/{state}";
        highlight.SetActive(state == "open");
        townName.Visible = Chapter == CurrentPlayer.CampaignManager.GetCurrentChapterNode();
        numberText.Color = kindIcon.Color = Painter.FindColor(state == "open" ? "textOnFire" : "textPrimary");
        var difficulty = CurrentPlayer.CampaignManager.GetDifficulty(Chapter.Data.RecommendedPower);
        difficultyText.Text = difficulty.NameLocalizationKey.Get();
        difficultyText.Color = Painter.FindColor($"{difficulty.Value}OnMap");
        challengePanel.Init(Chapter.Data);
    }
}

/// <summary>A mark for each challenge of a chapter, lit when the player has met it.</summary>
public sealed class ChapterNodeChallengePanel : Component
{
    public void Init(CampaignChapterData chapter)
    {
        var met = CurrentPlayer.Data.CompletedChapters.Find(chapter.ChapterID)?.Challenges ?? [];
        foreach (var (mark, id) in Object.GetAllInChildren<Panel>(includeInactive: true).Zip(chapter.ChallengeIDs))
            mark.State = met.Contains(id) ? ControlState.Selected : 0;
    }
}
