using Quenvar.Lirra.Ranks;

namespace Quenvar.Tests;

/// <summary>The dialog manager: the order of its events, which dialogs take input, and the overlays.</summary>
public sealed class DialogTests : IDisposable
{
    readonly TestGame game = new();
    readonly World world;
    static List<string> story = null!;

    public DialogTests()
    {
        Faults.Expect("layout Plain");
        world = game.World;
        story = [];
        DialogManager.Instance.DialogOpened += dialog => story.Add($"{dialog.Name} opened");
        DialogManager.Instance.DialogClosed += dialog => story.Add($"{dialog.Name} closed");
    }

    public void Dispose() => game.Dispose();

    /// <summary>Says what happened since the last question.</summary>
    string Frames(int count = 10)
    {
        for (var i = 0; i < count; i++)
            world.RunFrame(0.05f);
        var told = string.Join(", ", story);
        story.Clear();
        return told;
    }

    static Plain Show(string name, bool hideOther = false, DialogLayer layer = DialogLayer.Normal) => DialogManager.Show<Plain>(dialog =>
    {
        dialog.Object.Name = name;
        dialog.HideOther = hideOther;
        dialog.Layer = layer;
    });

    [Fact]
    public void Covered_dialogs_hear_of_it_in_order()
    {
        Show("a");
        Assert.Equal("a created, a active, a opened", Frames());
        var popup = Show("b");
        Assert.Equal("b created, b active, b opened, a inactive", Frames());
        popup.CloseWithCallback(() => story.Add("answer"));
        Assert.Equal("b inactive, b gone, answer, b closed, a active", Frames());
        Assert.False(popup.IsAlive);
    }

    [Fact]
    public void Screens_hide_what_lies_below_down_to_the_next_screen()
    {
        var (bottom, screen, note) = (Show("bottom"), Show("screen", hideOther: true), Show("note"));
        Frames();
        Assert.Equal((false, true, true), (bottom.Object.ActiveSelf, screen.Object.ActiveSelf, note.Object.ActiveSelf));

        var modal = Show("modal", hideOther: true, DialogLayer.Modal);
        var late = Show("late");
        Frames();
        Assert.Equal((false, false, false, true),
            (screen.Object.ActiveSelf, note.Object.ActiveSelf, late.Object.ActiveSelf, modal.Interactable));
        Assert.True(late.Object.SiblingIndex > note.Object.SiblingIndex && late.Object.SiblingIndex < modal.Object.SiblingIndex);

        modal.Close();
        Frames();
        Assert.Equal((false, true, true, true),
            (bottom.Object.ActiveSelf, screen.Object.ActiveSelf, note.Object.ActiveSelf, late.Interactable));
        DialogManager.Instance.MoveToTop(note);
        Assert.Equal((false, true), (late.Interactable, note.Interactable));
        Assert.True(note.Object.SiblingIndex > late.Object.SiblingIndex);
        DialogManager.Instance.CloseAll(screen);
        Frames();
        Assert.Equal(bottom, DialogManager.Instance.GetTopDialog());
        Assert.True(bottom.Object.ActiveSelf && bottom.Interactable);
    }

    [Fact]
    public void Closing_at_odd_moments_leaves_nobody_behind()
    {
        Show("never seen").CloseWithCallback(() => story.Add("never"));
        Assert.Equal("", Frames());

        // A reply can come while the dialog that asked is still on its way in.
        var early = Show("early");
        Assert.Equal("early created, early active", Frames(1));
        early.Close();
        Assert.Equal("early inactive, early gone, early closed", Frames());

        var hidden = Show("hidden");
        Frames();
        var above = Show("above", hideOther: true);
        Frames();
        hidden.Close();
        Assert.Equal("", Frames());
        above.Close();
        Assert.Contains("hidden gone, hidden closed", Frames());
        Assert.False(DialogManager.IsTransitionRunning);
    }

    [Fact]
    public void A_faulty_screen_does_not_stop_the_others()
    {
        Faults.Expect("faulty");
        Show("faulty").Fails = true;
        Frames();
        Show("next");
        Assert.Contains("next opened", Frames());
    }

    [Fact]
    public void Answers_come_once_and_after_the_popup_has_gone()
    {
        DialogFrame.Open();
        List<bool> answers = [];
        var question = LirraDialogHelper.ShowConfirmation("?", "?", answers.Add);
        question.YesButton.Click();
        Frames(20);
        Assert.True(question.Interactable);

        question.NoButton.Click();
        question.YesButton.Click();
        BackKey.Instance.Press();
        Assert.Empty(answers);
        Frames(20);
        Assert.Equal([false], answers);

        LirraDialogHelper.ShowMessage("!", "!", () => answers.Add(true));
        Frames(20);
        LoadingOverlay.Show(DialogManager.Instance);
        world.Input.KeyDown(Key.Escape);
        Frames(20);
        Assert.Single(answers);
        LoadingOverlay.Close();
        world.Input.KeyDown(Key.Escape);
        Frames(20);
        Assert.Equal([false, true], answers);
    }

    [Fact]
    public void The_back_key_asks_whoever_leads_the_player()
    {
        DialogFrame.Open();
        var screen = Show("screen");
        BackKey.Instance.IsForbidden = () => true;
        // The dialog is not active before its transition begins.
        BackKey.Instance.Press();
        Frames(20);
        Assert.Null(screen.Object.GetInChildren<WarningTextNotification>());
        BackKey.Instance.Press();
        Frames(20);
        Assert.True(screen.IsAlive && screen.Object.GetInChildren<WarningTextNotification>() != null);

        BackKey.Instance.IsForbidden = null;
        BackKey.Instance.Press();
        Frames(20);
        Assert.Equal((false, DialogExitStatus.BackButton), (screen.IsAlive, screen.ExitStatus));
    }

    [Fact]
    public void Home_asks_each_dialog_in_turn_and_enter_answers_past_a_focused_field()
    {
        DialogFrame.Open();
        var (bottom, middle, top) = (Show("bottom"), Show("middle"), Show("top"));
        (bottom.IsLocked, middle.AsksFirst) = (true, true);
        middle.Object.Create("field").Add<TextField>().Focus();
        Frames(20);
        LirraDialogHelper.GoHome();
        Frames(20);
        Assert.True(middle.IsAlive && !top.IsAlive);

        world.Input.KeyDown(Key.Enter);
        Frames(40);
        Assert.Equal((false, DialogExitStatus.HomeButton, true), (middle.IsAlive, middle.ExitStatus, bottom.IsAlive));
    }

    [Fact]
    public void A_field_takes_letters_while_its_dialog_opens_and_none_while_it_is_covered()
    {
        var dialog = Show("code");
        dialog.Transition = "Popup";
        var field = dialog.Object.Create("field").Add<TextField>();
        field.Submitted += _ => Assert.Fail("Enter was meant for the dialog before");
        field.Focus();
        Frames(2);
        world.Input.Type("A");
        world.Input.KeyDown(Key.Enter);
        world.Input.Type("B");
        Frames(1);
        Assert.Equal((false, "AB"), (dialog.AcceptsClicks, field.Text));

        Show("cover");
        Frames();
        world.Input.Type("C");
        Frames(1);
        Assert.Equal("AB", field.Text);
    }

    [Fact]
    public void Enter_confirms_nothing_that_has_only_just_come_into_view()
    {
        DialogFrame.Open();
        LirraDialogHelper.ShowConfirmation("Fight for 3 torches?", "", _ => story.Add("fight"));
        Frames(20);
        var message = LirraDialogHelper.ShowMessage("A new season", "", () => story.Add("read"));
        while (!message.IsOpened)
            world.RunFrame(0.05f);
        story.Clear();
        Assert.DoesNotContain("read", Enter());
        // The second Enter comes when the message has left the question below it.
        Assert.Contains("read", Enter(frames: 8));
        Assert.DoesNotContain("fight", Enter());
        Assert.Contains("fight", Enter());

        string Enter(int frames = 20)
        {
            world.Input.Tap(Key.Enter);
            return Frames(frames);
        }
    }

    [Fact]
    public void The_loading_overlay_ends_with_whoever_waits()
    {
        var (first, second) = (Show("first"), Show("second"));
        Frames();
        var wait = LoadingOverlay.Show(first);
        LoadingOverlay.Show(second);
        wait.Dispose();
        wait.Dispose();
        Assert.True(LoadingOverlay.IsShowing);
        second.Close();
        Frames();
        Assert.False(LoadingOverlay.IsShowing || world.Input.IsBlocked);
    }

    [Fact]
    public void Only_whole_screens_change_behind_the_overlay()
    {
        DialogFrame.Open();
        Show("first");
        Frames(1);
        Assert.True(TransitionOverlay.Instance.IsVisible);
        Frames(20);
        Assert.False(TransitionOverlay.Instance.IsVisible);

        var popup = LirraDialogHelper.ShowMessage("!", "!");
        Frames(1);
        Assert.True(popup.Object.ActiveSelf && !TransitionOverlay.Instance.IsVisible);
        Frames(20);

        TransitionOverlay.Instance.Lock();
        popup.Close();
        var second = Show("second");
        Frames(1);
        Assert.True(second.Object.ActiveSelf && !TransitionOverlay.Instance.IsVisible);
    }

    [Fact]
    public void Routines_wait_for_dialogs_that_nobody_has_made_yet()
    {
        IEnumerator Wait()
        {
            yield return new WaitDialogOpened(typeof(Plain));
            story.Add("seen");
            yield return new WaitDialogClosed(DialogManager.Instance.GetTopDialog()!);
            story.Add("missed");
        }

        DialogManager.Instance.StartRoutine(Wait());
        Frames();
        var dialog = Show("a");
        Assert.Equal("a created, a active, a opened, seen", Frames());
        dialog.Close();
        Assert.EndsWith("a closed, missed", Frames());
    }

    [Fact]
    public void Scenes_change_behind_the_overlay()
    {
        DialogFrame.Open();
        GameSceneManager.Instance.Init([]);
        world.DefineScene("home", () => story.Add($"loaded {TransitionOverlay.Instance.IsVisible}"));
        var handler = new SceneTransitionHandler();
        handler.LoadScene(new(1, 2, "home"));
        Frames(2);
        // A second change takes over from the first.
        handler.LoadScene(new(1, 2, "home"));
        Assert.Equal("loaded True", Frames(30));
        Assert.False(TransitionOverlay.Instance.IsVisible || TransitionOverlay.Instance.IsLocked);
    }

    [Fact]
    public void A_scene_change_does_not_wait_for_a_dialog_that_closes_unseen()
    {
        DialogFrame.Open();
        GameSceneManager.Instance.Init([]);
        world.DefineScene("home", () => story.Add("loaded"));
        DialogManager.Show<RankProgressDialog>();
        Show("above", hideOther: true);
        Frames(20);
        new SceneTransitionHandler().LoadScene(new(1, 2, "home"));
        Assert.Equal("loaded", Frames(30));
        Assert.False(TransitionOverlay.Instance.IsVisible);
    }

    sealed class Plain : LirraDialog
    {
        public DialogLayer Layer { get; set; }
        public bool Fails { get; set; }
        public bool IsLocked { get; set; }
        public bool AsksFirst { get; set; }
        public override DialogLayer GetDialogLayer => Layer;

        public override bool IsCloseAllowed() => !IsLocked;

        protected override void ConfirmLeave(Action leave)
        {
            if (AsksFirst)
                LirraDialogHelper.ShowMessage("?", "?", leave);
            else
                leave();
        }

        protected override void OnCreated()
        {
            story.Add($"{Name} created");
            if (Fails)
                throw new InvalidOperationException("faulty");
        }

        protected override void OnActive() => story.Add($"{Name} active");

        protected override void OnInactive()
        {
            base.OnInactive();
            story.Add($"{Name} inactive");
        }

        protected override void OnClosed() => story.Add($"{Name} gone");
    }
}
