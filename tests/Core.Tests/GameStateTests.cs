/*
 * Runs a state machine of four states through allowed and refused changes. The constructor records
 * each change and calls Init, which enters state 1 itself, so "ZeroState>Title" comes before
 * anything a test does. Refusals raise nothing: they leave the state as it was and appear in the
 * session's reports.
 */
using Quenvar.GameState;

namespace Quenvar.Tests;

public sealed class GameStateTests : IDisposable
{
    readonly TestSession session = new();
    readonly GameStateManager manager = new();
    readonly List<string> changes = [];

    public GameStateTests()
    {
        manager.StateChanged += (old, now, _) => changes.Add($"{old.StateName}>{now.StateName}");
        manager.Init(
            [new(1, "Title"), new(2, "Menu"), new(3, "Battle"), new(4, "Result")],
            [
                new(1, 2), new(2, 3, () => false), new(GameStateModel.AnyState, 3), new(4, GameStateModel.AnyState),
            ],
            1);
    }

    public void Dispose() => session.Dispose();

    [Fact]
    public void Changes_follow_the_registered_transitions()
    {
        manager.GoToState(4);   // not registered
        manager.GoToState(2);
        manager.GoToState(2);   // already there
        manager.GoToState(3);   // the exact transition refuses, the wildcard does not count
        manager.GoToState(9);

        Assert.Equal(["ZeroState>Title", "Title>Menu"], changes);
        Assert.Equal(
            [
                "Invalid transition: Title[1] > Result[4]", "Invalid transition: Menu[2] > Menu[2]",
                "Invalid transition: Menu[2] > Battle[3]", "Invalid state: 9",
            ],
            session.Reports);
    }

    [Fact]
    public void Wildcards_open_the_way_from_and_to_any_state()
    {
        // Title to Battle has no entry of its own, so the wildcard to state 3 applies.
        manager.GoToState(3);
        // SetState asks no transition table: Battle to Result is not registered, and GoToState
        // would refuse it.
        manager.SetState(new(4, "Result"), GameStateTransition.ZeroTransition);
        manager.GoToState(1);
        Assert.Equal(1, manager.CurrentStateID);
        Assert.Empty(session.Reports);
    }

    [Fact]
    public void A_second_start_is_reported_and_changes_nothing()
    {
        manager.Init([new(7, "Other")], [], 7);
        Assert.Equal(["Re-initialization not allowed"], session.Reports);
        // Menu can be reached only by the first table, so that one is still in force.
        manager.GoToState(2);
        Assert.Equal(2, manager.CurrentStateID);
    }
}
