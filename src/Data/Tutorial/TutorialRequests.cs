namespace Quenvar.Lirra.Data;

/// <summary>Reports that the player begins a tutorial set.</summary>
public sealed class CreateTutorialSetRequest(string set) : GameRequest<NoData>("create_tutorial_set")
{
    [Parameter("tutorial_set")] public string Set => set;
}

/// <summary>Reports that the player has finished a checkpoint.</summary>
public sealed class SaveTutorialCheckpointRequest(string set, string checkpoint)
    : GameRequest<SaveTutorialCheckpointModel>("save_tutorial_checkpoint")
{
    [Parameter("tutorial_set")] public string Set => set;
    [Parameter("checkpoint_id")] public string Checkpoint => checkpoint;
}

public sealed class SaveTutorialCheckpointModel : RewardResponseData
{
    /// <summary>The box whose contents the reply lists, when the save has opened one.</summary>
    [JsonPropertyName("opened_loot_box_id")] public string? OpenedLootBoxID { get; set; }
}
