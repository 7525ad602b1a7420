using Quenvar.Forge;

namespace Quenvar.Lirra.Stories;

/// <summary>A conversation between two characters, of whom the listener is darkened.</summary>
public sealed class StorytellingDialog : LirraDialog
{
    const float Shade = 0.45f, SlideSeconds = 0.22f;

    [Element] AvatarBackdrop backdrop = null!;
    [Element] SceneObject people = null!;
    [Element] AvatarRenderer left = null!;
    [Element] AvatarRenderer right = null!;
    [Element] SceneObject sheet = null!;
    [Element] Row tellerRow = null!;
    [Element] Panel teller = null!;
    [Element] Label tellerName = null!;
    [Element] Label dialog = null!;
    [Element] Button nextButton = null!;
    [Element] Button skipButton = null!;
    List<StoryData> blocks = [];
    Teller leftTeller = null!, rightTeller = null!;
    int blockCurrent, pageCurrent;

    public void Init(string story, bool canSkipStory)
    {
        blocks = StoryData.ParseBlocks(story);
        skipButton.Visible = canSkipStory;
        ExitStatus = DialogExitStatus.Completed;
    }

    /// <summary>Shows an arena behind the characters, in place of the player's background.</summary>
    public void SetBackground(string arena) => backdrop.Scene = arena;

    protected override void OnWake()
    {
        base.OnWake();
        leftTeller = new(left, -1);
        rightTeller = new(right, 1);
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
        {
            FitSheet();
            SetBlock(0);
        }
        else
        {
            Close();
        }
    }

    /// <summary>Makes the sheet as high as the longest page, so that it keeps its height. The characters end at its upper edge.</summary>
    void FitSheet()
    {
        var margins = sheet.Rect.Height - dialog.Rect.Height;
        sheet.Rect.Height = margins + blocks.SelectMany(block => block.Pages).Max(page =>
        {
            SetText(page);
            return dialog.PreferredHeight(dialog.Rect.Width);
        });
        people.Rect.OffsetMin = new(0, sheet.Rect.OffsetMax.Y);
    }

    /// <summary>Back does not close a story.</summary>
    public override void OnBackButton() => ShowCannotGoBack();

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
        var side = block.TellerSide;
        leftTeller.Set(block.Left, side == TellerSide.Left);
        rightTeller.Set(block.Right, side == TellerSide.Right);
        teller.Visible = side != TellerSide.Narrator;
        // The player is not in the picture, so the name stands below neither character.
        var (name, place) = side switch
        {
            TellerSide.Left => (block.Left?.NameLocalizationKey.Get(), 0),
            TellerSide.Right => (block.Right?.NameLocalizationKey.Get(), 1),
            _ => (CurrentPlayer.Profile.Name, .5f),
        };
        tellerName.Text = name ?? "";
        tellerRow.Align = new(place, 1);
        SetPage(0);
    }

    void SetPage(int page)
    {
        pageCurrent = page;
        SetText(blocks[blockCurrent].Pages[page]);
    }

    void SetText(string page) =>
        dialog.Text = page.Trim().Replace("{player_name}", CurrentPlayer.Profile.Name, StringComparison.Ordinal);

    protected override void OnFrame()
    {
        // The backdrop hides the stage below, which would be drawn for nothing.
        World.IsStageCovered |= IsOpened && !IsClosing;
        leftTeller.Move(Clock.UnscaledDelta / SlideSeconds);
        rightTeller.Move(Clock.UnscaledDelta / SlideSeconds);
    }

    /// <summary>One side of the conversation. A character slides out before the next one slides in.</summary>
    sealed class Teller(AvatarRenderer place, int side)
    {
        Look? wanted, shown;
        bool speaks;
        float arrived;

        public void Set(NPC? npc, bool isSpeaker) => (wanted, speaks) = (npc == null ? null : Person.LookOf(npc), isSpeaker);

        /// <param name="step">A share of the slide.</param>
        public void Move(float step)
        {
            arrived = Math.Clamp(arrived + (shown != null && shown == wanted ? step : -step), 0, 1);
            if (arrived == 0 && shown != wanted && (shown = wanted) != null)
                place.Show(shown);
            place.Visible = shown != null;
            place.Rect.Shift = new(side * place.Rect.Width * (1 - Ease.OutCubic.At(arrived)), 0);
            var light = (byte)(speaks && shown == wanted ? 255 : 255 * Shade);
            place.View.Tint = new(light, light, light);
        }
    }
}
