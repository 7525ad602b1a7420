namespace Quenvar.Lirra.Tutorial;

/// <summary>Plays one step of a lesson. The tutorial finds every class derived from this one by itself.</summary>
public abstract class TutorialSequence(TutorialSetType set, TutorialCheckpoint checkpoint)
{
    public TutorialSetType Set => set;
    public TutorialCheckpoint Checkpoint => checkpoint;

    /// <summary>Belongs to the step before it and is never saved.</summary>
    public virtual bool IsSubCheckpoint => false;

    /// <summary>What is played right after this one, before the next step.</summary>
    public virtual TutorialCheckpoint SubCheckpoint => TutorialCheckpoint.None;
    public virtual bool AllowBackButton => false;

    /// <param name="isRecovery">The player left the game in this step, and comes back from somewhere else.</param>
    public abstract IEnumerator Play(World world, bool isRecovery);
}
