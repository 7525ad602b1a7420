namespace Quenvar.Lirra.Data;

/// <summary>A lesson that a player has begun, with the steps behind him.</summary>
public sealed class PlayerTutorial : PlayerRecord
{
    [JsonPropertyName("tutorial_set")] public TutorialSetType Set { get; set; } = TutorialSetType.None;

    /// <summary>By the value of each <see cref="TutorialCheckpoint"/>.</summary>
    [JsonPropertyName("steps_from_checkpoint")] public Dictionary<string, bool> FinishedCheckpoints { get; set; } = [];

    protected internal override string Key => Set.Value;
}
