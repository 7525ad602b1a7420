using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Desktop;

/// <summary>How bad the line is: losses of a hundred events, and milliseconds on the way.</summary>
readonly record struct TrialLine(int Loss, int Delay);

/// <summary>Two players in one match; compares their fights in every step.</summary>
sealed class OnlineMatch(string roomID, int rules, Func<bool, MainGameplayManager> createFight)
{
    readonly Lock gate = new();

    /// <summary>Steps that only one of the two has made so far.</summary>
    readonly Dictionary<(int Round, int Frame), StateTrail> ahead = [];
    readonly Stack<StateTrail> spare = [];

    public string RoomID => roomID;
    public int Rules => rules;
    public int Compared { get; private set; }

    /// <summary>The first member in which the two fights differ.</summary>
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
