using System.Collections;

namespace Quenvar.Lirra.Tutorial;

/// <summary>A lesson: its steps, where it may begin, and how far the player is.</summary>
public sealed class TutorialSet
{
    readonly TutorialCheckpointData[] steps;
    readonly Dictionary<TutorialCheckpoint, TutorialSequence> sequences;
    readonly TutorialCondition[] conditions;
    readonly TutorialScreen screen;
    bool isRecovery;

    internal TutorialSet(TutorialSetType type, IEnumerable<TutorialSequence> sequences)
    {
        Type = type;
        this.sequences = sequences.ToDictionary(sequence => sequence.Checkpoint);
        steps = [.. GameData.Current.TutorialCheckpoints.Where(step => step.IsActive && step.Set == type)];
        conditions = [.. steps.SelectMany(step => new[] { step.ConditionA, step.ConditionB }).OfType<TutorialCondition>().Where(one => one != TutorialCondition.None)];
        // The last step that names one decides for the whole lesson.
        screen = steps.LastOrDefault(step => step.Screen != null)?.Screen ?? TutorialScreen.None;
        Priority = steps.LastOrDefault(step => step.Priority != null)?.Priority ?? 0;
        Check.That(conditions.Length == 0 || screen != TutorialScreen.None, "There is no screen defined in conditional tutorial!");

        if (CurrentPlayer.Data.TutorialCheckpoints.Find(type.Value) is not { } begun)
            return;
        Next = steps.FirstOrDefault(step => !begun.FinishedCheckpoints.ContainsKey(step.Checkpoint!.Value));
        isRecovery = Next != null;
        IsFinished = !isRecovery;
    }

    public TutorialSetType Type { get; }
    public int Priority { get; }
    public bool IsFinished { get; private set; }

    /// <summary>The step that plays, or that plays when the lesson goes on; nothing before it begins.</summary>
    public TutorialCheckpointData? Next { get; private set; }

    /// <summary>The step that plays now or would play first.</summary>
    public TutorialCheckpoint PeekCheckpoint() => (Next ?? (IsFinished ? null : steps.FirstOrDefault()))?.Checkpoint ?? TutorialCheckpoint.None;

    /// <summary>What plays at this moment, also between two steps.</summary>
    public TutorialSequence? Playing { get; private set; }

    /// <summary>Somebody has to know how its next step goes. One that was left in the middle goes on wherever the player is.</summary>
    internal bool CanStart() => sequences.ContainsKey(PeekCheckpoint()) && !IsFinished && (isRecovery || screen.IsShowing() && conditions.All(condition => condition.IsMet()));

    internal IEnumerator Play(Quenvar.Engine.World world)
    {
        if (Next == null)
        {
            BackendService.Instance.SendRequest(new CreateTutorialSetRequest(Type.Value));
            CurrentPlayer.Data.TutorialCheckpoints.Put(new PlayerTutorial { Set = Type });
            Next = steps[0];
        }
        for (var index = Array.IndexOf(steps, Next); index < steps.Length && sequences.TryGetValue(steps[index].Checkpoint!, out var sequence); index++)
        {
            Next = steps[index];
            Playing = sequence;
            yield return sequence.Play(world, isRecovery);
            isRecovery = false;
            Save(sequence.Checkpoint);
            if (!sequences.TryGetValue(sequence.SubCheckpoint, out var more))
                continue;
            Playing = more;
            yield return more.Play(world, false);
        }
        (Playing, Next, IsFinished) = (null, null, true);
    }

    /// <summary>The player does not wait for the server: what he has learned, he knows.</summary>
    void Save(TutorialCheckpoint checkpoint)
    {
        CurrentPlayer.Send(new SaveTutorialCheckpointRequest(Type.Value, checkpoint.Value));
        CurrentPlayer.Data.TutorialCheckpoints.Find(Type.Value)!.FinishedCheckpoints[checkpoint.Value] = true;
    }
}
