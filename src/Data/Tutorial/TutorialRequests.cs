namespace Quenvar.Lirra.Data;

/// <summary>The player begins a lesson.</summary>
public sealed class CreateTutorialSetRequest(string set) : GameRequest<NoData>("create_tutorial_set")
{
    [Parameter("tutorial_set")] public string Set => set;
}

/// <summary>A step of a lesson is behind the player.</summary>
public sealed class SaveTutorialCheckpointRequest(string set, string checkpoint) : GameRequest<RewardResponseData>("save_tutorial_checkpoint")
{
    [Parameter("tutorial_set")] public string Set => set;
    [Parameter("checkpoint_id")] public string Checkpoint => checkpoint;
}
