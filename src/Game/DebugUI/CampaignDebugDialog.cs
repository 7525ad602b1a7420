using Quenvar.Json;

namespace Quenvar.Lirra.DebugUI;

/// <summary>Lists the completed chapters for a given progress on the main path and on each branch.</summary>
public sealed class CampaignDebugDialog : DebugDialog
{
    [Element] TextField inputField = null!;
    [Element] Label completedText = null!;
    [Element] SceneObject contentParent = null!;
    [Element] Button submitButton = null!;
    readonly List<CampaignDebugChapterItem> items = [];
    string[] mainCompletedList = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        inputField.EditEnded += OnInputChange;
        // The server alone decides what a player has completed, so the result is only copied to the clipboard.
        submitButton.Clicked += () => World.Platform.Clipboard = completedText.Text;
    }

    void OnInputChange(string text)
    {
        var episodes = EpisodeNodeData.CreateAll(GameData.Current);
        var count = int.TryParse(text, out var number) ? number : 0;
        submitButton.Interactable = text != "";
        mainCompletedList = [.. episodes.SelectMany(episode => episode.Chapters).Take(count).Select(chapter => chapter.ChapterID)];
        items.ForEach(item => item.Object.Destroy());
        items.Clear();
        foreach (var branch in episodes.SelectMany(episode => episode.BranchChapters).GroupBy(chapter => chapter.BranchFrom!.ChapterID)
            .Where(branch => mainCompletedList.Contains(branch.Key)))
        {
            var item = World.Layouts.Build<CampaignDebugChapterItem>(contentParent);
            item.Init([.. branch]);
            item.InputChanged += RefreshSummary;
            items.Add(item);
        }
        RefreshSummary();
    }

    void RefreshSummary() => completedText.Text = JsonText.Write(mainCompletedList.Concat(items.SelectMany(item => item.CompletedList)));
}

/// <summary>The progress on one branch.</summary>
public sealed class CampaignDebugChapterItem : Component
{
    [Element] Label branchFrom = null!;
    [Element] TextField branchInput = null!;

    public event Action? InputChanged;

    public IReadOnlyList<string> CompletedList { get; private set; } = [];

    public void Init(ChapterNodeData[] chapters)
    {
        branchFrom.Text = $"Branch From: {chapters[0].BranchFrom!.ChapterID}";
        branchInput.EditEnded += text =>
        {
            CompletedList = [.. chapters.Take(int.TryParse(text, out var count) ? count : 0).Select(chapter => chapter.ChapterID)];
            InputChanged?.Invoke();
        };
    }
}
