namespace Quenvar.Lirra.Battle;

/// <summary>
/// Lets the computer play one fighter. It sees what a player sees and acts by cards and steps alone. It has a random generator
/// of its own, so a replay needs only its inputs.
/// </summary>
public sealed class AIController
{
    readonly PlayerController player;
    readonly PatternBehaviour behaviour;

    /// <param name="difficulty">The <see cref="AIConfig.AIDifficulty"/> of the configuration to use; the first one if it is
    /// unknown.</param>
    public AIController(PlayerController player, string? difficulty, int seed)
    {
        this.player = player;
        var data = player.Gameplay.Setup.Data;
        var config = data.AIConfigs.FirstOrDefault(row => row.AIDifficulty == difficulty) ?? data.AIConfigs.FirstOrDefault() ?? new();
        var random = new Random(seed);
        behaviour = new(player, config, random);
        if (player is { IsMyController: false, PlayerBattleData.Movesets: { Length: > 0 } movesets })
        {
            player.Deck.SetExtraCardsFallback(data, movesets);
            player.MovesetController = new(player, movesets, random);
            player.Gameplay.EventHandlers.Add(player.MovesetController);
        }
        player.CardUseEnded += behaviour.OnCardEnded;
        player.Other.CardUseStarted += behaviour.OnEnemyCard;
        player.Gameplay.RoundStart += behaviour.Reset;
    }

    /// <summary>Whether the computer plays the fighter now. This can change during a fight.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>Decides the input of the coming step.</summary>
    public void Update()
    {
        if (IsEnabled && player.Gameplay is { IsRoundActive: true, IsPaused: false })
            behaviour.Update();
    }

    /// <summary>Plays a card of the hand now instead of following the current pattern.</summary>
    public void ForceAttack(string cardID)
    {
        if (player.Deck.HandCards.FirstOrDefault(card => card.BattleID == cardID) is { } card)
            behaviour.ForceCard(card);
    }

    /// <summary>Stands still until told to go on; only forced cards are played.</summary>
    public void PauseActions(bool isPaused) => behaviour.SetPaused(isPaused);
}
