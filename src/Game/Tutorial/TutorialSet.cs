namespace Quenvar.Lirra.Tutorial;

/// <summary>One tutorial: its steps, its start conditions and the player's progress.</summary>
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
        conditions = [.. steps.SelectMany(step => new[] { step.ConditionA, step.ConditionB }).OfType<TutorialCondition>()
            .Where(one => one != TutorialCondition.None)];
        // The last step that names one decides for the whole set.
        screen = steps.LastOrDefault(step => step.Screen != null)?.Screen ?? TutorialScreen.None;
        Priority = steps.LastOrDefault(step => step.Priority != null)?.Priority ?? 0;
        Check.That(conditions.Length == 0 || screen != TutorialScreen.None, "There is no screen defined in conditional tutorial!");

        if (CurrentPlayer.Data.TutorialCheckpoints.Find(type.Value) is not { } begun)
            return;
        CurrentCheckpointData = steps.FirstOrDefault(step => !begun.FinishedCheckpoints.ContainsKey(step.Checkpoint!.Value));
        isRecovery = CurrentCheckpointData != null;
        IsFinished = !isRecovery;
    }

    public TutorialSetType Set { get; }
    public int Priority { get; }
    public bool IsFinished { get; private set; }

    /// <summary>A checkpoint is not confirmed by the server yet. Steps that need its gift wait for that.</summary>
    public bool IsCheckpointSaving => unansweredSaves > 0;

    /// <summary>The step that plays, or will play when the set continues; null before it begins.</summary>
    public TutorialCheckpointData? CurrentCheckpointData { get; private set; }

    /// <summary>The step that plays now or would play first.</summary>
    public TutorialCheckpoint PeekCheckpoint() =>
        (CurrentCheckpointData ?? (IsFinished ? null : steps.FirstOrDefault()))?.Checkpoint ?? TutorialCheckpoint.None;

    /// <summary>Requires a sequence for the next step. A set that was interrupted continues on any screen.</summary>
    public bool CanStart() => sequences.ContainsKey(PeekCheckpoint()) && !IsFinished && (isRecovery || IsConditionMet());

    bool IsConditionMet() =>
        screen.MatchDialog(DialogManager.Instance.GetTopDialog()) && conditions.All(condition => condition.IsConditionMet());

    public IEnumerator Play()
    {
        if (CurrentCheckpointData == null)
        {
            BackendService.Instance.SendRequest(new CreateTutorialSetRequest(Set.Value));
            CurrentPlayer.PresetManager.SaveActivePreset();
            CurrentPlayer.Data.TutorialCheckpoints.Put(new PlayerTutorial { Set = Set });
            CurrentCheckpointData = steps[0];
        }
        foreach (var step in steps.SkipWhile(step => step != CurrentCheckpointData).ToArray())
        {
            if (!sequences.TryGetValue(step.Checkpoint!, out var sequence))
                break;
            CurrentCheckpointData = step;
            yield return Play(sequence);
            isRecovery = false;
            SaveCheckpoint(sequence.Checkpoint);
            if (sequences.TryGetValue(sequence.SubCheckpoint, out var more))
                yield return Play(more);
        }
        // These sets select other weapons. The server still has the preset that was active when the set began, also after a restart.
        if (Set == TutorialSetType.CardChange || Set == TutorialSetType.WeaponChange)
            CurrentPlayer.PresetManager.SetActivePreset(CurrentPlayer.Profile.ActivePreset);
        CurrentCheckpointData = null;
        IsFinished = true;
    }

    IEnumerator Play(TutorialSequence sequence)
    {
        LirraAnalyticsTutorial.Instance.LogCheckPointStarted(Set, CurrentCheckpointData!.Checkpoint!);
        return sequence.Play();
    }

    /// <summary>The player does not wait for the reply. After a failed save the next start plays the checkpoint again.</summary>
    void SaveCheckpoint(TutorialCheckpoint checkpoint)
    {
        unansweredSaves++;
        CurrentPlayer.Send(new SaveTutorialCheckpointRequest(Set.Value, checkpoint.Value), response =>
        {
            unansweredSaves--;
            if (response.IsSuccess && response.ModelData.OpenedLootBoxID is { } box)
                CurrentPlayer.Data.LootBoxes.Remove(box);
        });
        CurrentPlayer.Data.TutorialCheckpoints.Find(Set.Value)!.FinishedCheckpoints[checkpoint.Value] = true;
        LirraAnalyticsTutorial.Instance.LogCheckpointPassed(Set, checkpoint);
        if (TutorialManager.IsTutorialFinish())
            LirraAnalyticsTutorial.Instance.LogTutorialEnded();
    }
}
