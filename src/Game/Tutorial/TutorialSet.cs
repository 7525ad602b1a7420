namespace Quenvar.Lirra.Tutorial;

/// <summary>A lesson: its steps, where it may begin, and how far the player is.</summary>
public sealed class TutorialSet
{
    readonly TutorialCheckpointData[] steps;
    readonly Dictionary<TutorialCheckpoint, TutorialSequence> sequences;
    readonly TutorialCondition[] conditions;
    readonly TutorialScreen screen;
    bool isRecovery;
    int unansweredSaves;

    public TutorialSet(TutorialSetType type, IEnumerable<TutorialSequence> sequences)
    {
        Set = type;
        this.sequences = sequences.ToDictionary(sequence => sequence.Checkpoint);
        steps = [.. GameData.Current.TutorialCheckpoints.Where(step => step.IsActive && step.Set == type)];
        conditions = [.. steps.SelectMany(step => new[] { step.ConditionA, step.ConditionB }).OfType<TutorialCondition>().Where(one => one != TutorialCondition.None)];
        // The last step that names one decides for the whole lesson.
        screen = steps.LastOrDefault(step => step.Screen != null)?.Screen ?? TutorialScreen.None;
        Priority = steps.LastOrDefault(step => step.Priority != null)?.Priority ?? 0;
        Check.That(conditions.Length == 0 || screen != TutorialScreen.None, "There is no screen defined in conditional tutorial!");

        if (CurrentPlayer.Data.TutorialCheckpoints.Find(type.Value) is not { } begun)
            return;
        CurrentCheckpointData = steps.FirstOrDefault(step => !begun.FinishedCheckpoints.ContainsKey(step.Checkpoint!.Value));
        isRecovery = CurrentCheckpointData != null;
        IsFinished = !isRecovery;
    }

    public event Action? Finished;

    /// <summary>The server has given something for a step, and the player has it now.</summary>
    public event Action? ReceivedTutorialItem;

    public TutorialSetType Set { get; }
    public int Priority { get; }
    public bool IsFinished { get; private set; }

    /// <summary>A step that needs what the one before it earns waits while this holds.</summary>
    public bool IsCheckpointSaving => unansweredSaves > 0;

    /// <summary>The step that plays, or that plays when the lesson goes on; nothing before it begins.</summary>
    public TutorialCheckpointData? CurrentCheckpointData { get; private set; }

    /// <summary>The step that plays now or would play first.</summary>
    public TutorialCheckpoint PeekCheckpoint() => (CurrentCheckpointData ?? (IsFinished ? null : steps.FirstOrDefault()))?.Checkpoint ?? TutorialCheckpoint.None;

    /// <summary>What plays at this moment, also between two steps.</summary>
    public TutorialSequence? Playing { get; private set; }

    /// <summary>Somebody has to know how its next step goes. One that was left in the middle goes on wherever the player is.</summary>
    public bool CanStart() => sequences.ContainsKey(PeekCheckpoint()) && !IsFinished && (isRecovery || IsConditionMet());

    bool IsConditionMet() => screen.MatchDialog(DialogManager.Instance.GetTopDialog()) && conditions.All(condition => condition.IsConditionMet());

    public IEnumerator Play(Quenvar.Engine.World world)
    {
        if (CurrentCheckpointData == null)
        {
            BackendService.Instance.SendRequest(new CreateTutorialSetRequest(Set.Value));
            CurrentPlayer.Data.TutorialCheckpoints.Put(new PlayerTutorial { Set = Set });
            CurrentCheckpointData = steps[0];
        }
        for (var index = Array.IndexOf(steps, CurrentCheckpointData); index < steps.Length && sequences.TryGetValue(steps[index].Checkpoint!, out var sequence); index++)
        {
            CurrentCheckpointData = steps[index];
            Playing = sequence;
            yield return sequence.Play(world, isRecovery);
            isRecovery = false;
            if (!sequence.IsSubCheckpoint)
                SaveCheckpoint(sequence.Checkpoint);
            if (!sequences.TryGetValue(sequence.SubCheckpoint, out var more))
                continue;
            Playing = more;
            yield return more.Play(world, false);
        }
        (Playing, CurrentCheckpointData, IsFinished) = (null, null, true);
        Finished?.Invoke();
    }

    /// <summary>The player does not wait for the server: what he has learned, he knows.</summary>
    void SaveCheckpoint(TutorialCheckpoint checkpoint)
    {
        unansweredSaves++;
        CurrentPlayer.Send(new SaveTutorialCheckpointRequest(Set.Value, checkpoint.Value), response =>
        {
            unansweredSaves--;
            if (response.IsSuccess && response.ModelData.RewardObjects.Count > 0)
                ReceivedTutorialItem?.Invoke();
        });
        CurrentPlayer.Data.TutorialCheckpoints.Find(Set.Value)!.FinishedCheckpoints[checkpoint.Value] = true;
    }
}
