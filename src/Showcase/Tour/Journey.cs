using System.Runtime.CompilerServices;
using Quenvar.Lirra.News;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>One step of a journey. It is tried once in each frame until it is done.</summary>
/// <param name="Goal">What it waits for, for the message when that never comes.</param>
/// <param name="Picture">The name of the picture that is taken when the screen has come to rest.</param>
sealed record Step(string Goal, Func<bool> IsDone, string? Picture = null);

/// <summary>
/// A way through the game that "lirra tour" plays in the window, with a server and a player of its own, and with a picture of each
/// station. Derived classes are found by themselves. A player past the tutorial begins on the main menu, with nothing over it.
/// </summary>
/// <param name="life">Null begins at the very first start, before there is a player.</param>
abstract class Journey(string name, Life? life = Life.Rich)
{
    public string Name => name;
    public Life? PlayerLife => life;
    public LocalServer Server { get; set; } = null!;

    /// <summary>Starts the game as "--tools" does.</summary>
    public virtual bool HasTools => false;

    /// <summary>False for a journey that shows what greets the player by itself.</summary>
    protected virtual bool SkipsGreetings => life > Life.Fresh;
    protected static World World => World.Current;

    public IEnumerable<Step> Steps
    {
        get
        {
            if (!SkipsGreetings)
                return Walk();
            // The popup may wait for a later return to the main menu, in the middle of the journey.
            NewsPopup.MarkOpened(Server.Clock.Now);
            return Walk().Prepend(Home());
        }
    }

    /// <summary>Changes the account before the game starts.</summary>
    public virtual void Prepare(Account player) { }

    protected abstract IEnumerable<Step> Walk();

    /// <summary>Leaves PICTURE.png.</summary>
    protected static Step Station(string picture) => new($"the picture {picture}", () => true, picture);

    protected static Step Until(Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string goal = "") => new(goal, holds);

    /// <summary>Waits for game time to pass.</summary>
    protected static Step Pause(double seconds)
    {
        var end = World.Clock.Time + seconds;
        return new($"{seconds} s", () => World.Clock.Time >= end);
    }

    /// <summary>Waits until a dialog is on top and stands still.</summary>
    protected static Step Opened<T>() where T : BaseDialog => new(typeof(T).Name, () =>
        PlayedScreen.TopDialog is T { AcceptsClicks: true } && PlayedScreen.IsAtRest);

    /// <summary>Waits until a button can be pressed.</summary>
    protected static Step Find(string button) => new($"the button {button}", () => World.FindButton(button) != null);

    /// <summary>Presses a button, tab or anything else that takes a click, by the name of its element.</summary>
    protected static Step Press(string element) => new($"a click on {element}", () =>
        World.FindButton(element) is { } button ? button.Click() : PlayedScreen.Tap(target => target.Name == element));

    /// <summary>Presses the first thing in view that belongs to a widget of a class.</summary>
    protected static Step Press<T>(Func<T, bool>? fits = null) where T : class => new($"a click on a {typeof(T).Name}", () =>
        PlayedScreen.Tap(target => target.Object.GetInParents<T>() is { } widget && fits?.Invoke(widget) != false));

    /// <summary>Clicks into a text field and replaces its text.</summary>
    protected static Step Type(string field, string text) => new($"the text field {field}", () =>
    {
        if (!PlayedScreen.Tap(target => target is TextField && target.Name == field))
            return false;
        World.Input.Tap(Key.A, KeyModifiers.Control);
        World.Input.Type(text);
        return true;
    });

    /// <summary>Presses a key when the screen is at rest; Escape goes back.</summary>
    protected static Step Press(Key key) => new($"the key {key}", () =>
    {
        if (PlayedScreen.IsAtRest)
            World.Input.Tap(key);
        return PlayedScreen.IsAtRest;
    });

    /// <summary>Goes back until the main menu has nothing over it.</summary>
    public static Step Home() => new("the main menu", () =>
    {
        if (!PlayedScreen.IsAtRest || DialogManager.Instance.GetDialogByType<MainMenuDialog>() == null)
            return false;
        if (PlayedScreen.TopDialog is MainMenuDialog)
            return true;
        World.Input.Tap(Key.Escape);
        return false;
    });
}
