namespace Quenvar.Lirra.Battle;

/// <summary>The kinds of <see cref="BattleEvent"/>. A trigger condition is checked at one of them.</summary>
public enum TriggerType { Start, Update, StatusEffect, CardUseStart, CardUseEndedNonInterrupted, OnHit, OnGetHit, CardUseInterrupted }

/// <summary>Something that happened in a fight, for the perks and movesets that wait for it.</summary>
/// <param name="Player">The fighter who hit, was hit, has the status effect or used the card; null for the start and the steps of a
/// round.</param>
public readonly record struct BattleEvent(TriggerType Type, PlayerController? Player = null)
{
    public BattleHitInfo? Hit { get; init; }
    public StatusEffect? Effect { get; init; }
    public PlayerBattleCard? Card { get; init; }

    /// <summary>The card was a defence that succeeded.</summary>
    public bool IsSuccessDefense { get; init; }
}

/// <summary>Receives the events of both fighters, and filters the ones that concern it.</summary>
public abstract class BattleEventHandler
{
    public abstract void Receive(in BattleEvent item);
}

/// <summary>
/// Passes events to the handlers in the order in which they were added, which also decides the order of their random draws.
/// </summary>
public sealed class BattleEventHandlers
{
    readonly List<BattleEventHandler> handlers = [];

    public void Add(BattleEventHandler handler) => handlers.Add(handler);

    /// <summary>Adds a fighter's perks, and passes on its card uses and status effects.</summary>
    public void Follow(PlayerController player)
    {
        Add(player.PerkController);
        player.StatusEffectController.EffectApplied += effect =>
            Raise(new(TriggerType.StatusEffect, effect.Player) { Effect = effect });
        player.CardUseStarted += card => Raise(new(TriggerType.CardUseStart, player) { Card = card });
        player.CardUseEnded += (card, isInterrupted, isSuccessDefense) =>
            Raise(new(isInterrupted ? TriggerType.CardUseInterrupted : TriggerType.CardUseEndedNonInterrupted, player)
            {
                Card = card, IsSuccessDefense = isSuccessDefense,
            });
    }

    public void Raise(in BattleEvent item)
    {
        foreach (var handler in handlers)
            handler.Receive(item);
    }
}
