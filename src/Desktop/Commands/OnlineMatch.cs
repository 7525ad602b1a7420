using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Desktop;

/// <summary>The quality of a connection: the percentage of lost events, and their delay in milliseconds.</summary>
readonly record struct TrialLine(int Loss, int Delay);

/// <summary>A match of two players. Compares the states of their two simulations in every step.</summary>
sealed class OnlineMatch(string roomID, int rules, Func<bool, MainGameplayManager> createFight)
{
    readonly Lock gate = new();

    /// <summary>The states of steps that only one of the two simulations has reached.</summary>
    readonly Dictionary<(int Round, int Frame), StateTrail> ahead = [];
    readonly Stack<StateTrail> spare = [];

    public string RoomID => roomID;
    public int Rules => rules;
    public int Compared { get; private set; }

    /// <summary>The first value in which the two simulations differ; null if there is none.</summary>
    public string? Difference { get; private set; }

    public MainGameplayManager CreateFight(bool isLocalMaster) => createFight(isLocalMaster);

    public void Compare(MainGameplayManager gameplay)
    {
        var step = (gameplay.Score.RoundCount + 1, gameplay.CurrentNetworkFrame);
        lock (gate)
        {
            if (Difference != null)
                return;
            var trail = spare.TryPop(out var old) ? old : new(keepMembers: true);
            trail.Clear();
            gameplay.Describe(trail);
            if (!ahead.Remove(step, out var other))
            {
                ahead.Add(step, trail);
                return;
            }
            Compared++;
            if (other.Hash != trail.Hash)
                Difference = $"round {step.Item1}, frame {step.CurrentNetworkFrame}: {StateTrail.FindDifference(other, trail)}";
            spare.Push(other);
            spare.Push(trail);
        }
    }
}
