namespace Quenvar.Lirra.Data;

/// <summary>A tutorial set that a player has begun, with its finished checkpoints.</summary>
public sealed class PlayerTutorial : PlayerRecord
{
    [JsonPropertyName("tutorial_set")] public TutorialSetType Set { get; set; } = TutorialSetType.None;

    /// <summary>By the value of each <see cref="TutorialCheckpoint"/>.</summary>
    [JsonPropertyName("steps_from_checkpoint")] public Dictionary<string, bool> FinishedCheckpoints { get; set; } = [];

    protected internal override string Key => Set.Value;
}
