using Quenvar.Engine;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Fighters;
using Quenvar.Localization;

namespace Quenvar.Lirra.Common;

/// <summary>A conversation: the speaker stands in the light, the listener in the dark.</summary>
public sealed class StorytellingDialog : LirraDialog
{
    const float Shade = 0.45f;

    [Element] StageView background = null!;
    [Element] AvatarRenderer left = null!;
    [Element] AvatarRenderer right = null!;
    [Element] Panel teller = null!;
    [Element] Label tellerName = null!;
    [Element] Label dialog = null!;
    [Element] Button nextButton = null!;
    [Element] Button skipButton = null!;
    List<StoryData> blocks = [];
    int blockCurrent, pageCurrent;

    public void Init(string story, bool canSkipStory)
    {
        blocks = StoryData.ParseBlocks(story);
        skipButton.Visible = canSkipStory;
        ExitStatus = DialogExitStatus.Completed;
    }

    /// <summary>Lets the people stand in an arena, once it is built.</summary>
    public async void SetBackground(string arena)
    {
        var studio = FighterStudio.Instance;
        var built = await Task.Run(() => studio.Arenas.Build(arena, studio.Quality));
        World.Post(() =>
        {
            if (!IsAlive)
                return;
            background.Stage = new();
            background.Stage.SetUp(built);
            background.Visible = true;
        });
    }

    protected override void OnWake()
    {
        base.OnWake();
        nextButton.Clicked += Next;
        skipButton.Clicked += () =>
        {
            ExitStatus = DialogExitStatus.SkipButton;
            Close();
        };
    }

    protected override void OnCreated()
    {
        if (blocks.Count > 0)
            SetBlock(0);
        else
            Close();
    }

    /// <summary>A story is not left by accident.</summary>
    public override void OnBackButton() => ShowWarningNotification("battle/back-button-disable-message".Get());

    void Next()
    {
        if (pageCurrent + 1 < blocks[blockCurrent].Pages.Length)
            SetPage(pageCurrent + 1);
        else if (blockCurrent + 1 < blocks.Count)
            SetBlock(blockCurrent + 1);
        else
            Close();
    }

    void SetBlock(int index)
    {
        blockCurrent = index;
        var block = blocks[index];
        SetNpc(left, block.Left, block.TellerSide == TellerSide.Left);
        SetNpc(right, block.Right, block.TellerSide == TellerSide.Right);
        teller.Visible = block.TellerSide != TellerSide.Narrator;
        tellerName.Text = block.TellerSide switch
        {
            TellerSide.Player => CurrentPlayer.Profile.Name,
            TellerSide.Right => block.Right?.NameLocalizationKey.Get() ?? "",
            _ => block.Left?.NameLocalizationKey.Get() ?? "",
        };
        SetPage(0);
    }

    void SetPage(int page)
    {
        pageCurrent = page;
        dialog.Text = blocks[blockCurrent].Pages[page].Trim().Replace("{player_name}", CurrentPlayer.Profile.Name, StringComparison.Ordinal);
    }

    static void SetNpc(AvatarRenderer place, NPC? npc, bool speaks)
    {
        place.Visible = npc != null;
        if (npc == null)
            return;
        place.Show(Person.LookOf(npc));
        var light = (byte)(speaks ? 255 : 255 * Shade);
        place.View.Tint = new(light, light, light);
    }
}
