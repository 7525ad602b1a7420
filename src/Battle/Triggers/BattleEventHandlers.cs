namespace Quenvar.Lirra.Battle;

/// <summary>Receives the events of both fighters. Each handler filters the ones that concern it.</summary>
public abstract class BattleEventHandler
{
    public virtual void OnStart() { }
    public virtual void Update(FP deltaTime) { }
    public virtual void OnHit(PlayerController player, BattleHitInfo hit, bool isLastHit) { }
    public virtual void OnGetHit(PlayerController player, BattleHitInfo hit, bool isLastHit) { }
    public virtual void OnStatusEffect(StatusEffect effect) { }
    public virtual void OnCardUseStarted(PlayerController player, PlayerBattleCard card) { }
    public virtual void OnCardUseEnded(PlayerController player, PlayerBattleCard card, bool isInterrupted, bool isSuccessDefense) { }
}

/// <summary>
/// Passes events to the handlers in the order in which they were added, which also decides the order of their random draws.
/// </summary>
public sealed class BattleEventHandlers
{
    readonly List<PlayerController> players = [];
    readonly List<BattleEventHandler> handlers = [];

    /// <summary>To be called for every round, since the fighters then drop the listeners of their card events.</summary>
    public void InitPlayer(PlayerController player)
    {
        if (!players.Contains(player))
        {
            players.Add(player);
            handlers.Add(player.PerkController);
            if (player.MovesetController != null)
                handlers.Add(player.MovesetController);
            player.StatusEffectController.EffectApplied += OnStatusEffect;
        }
        player.CardUseStarted += card => OnCardUseStarted(player, card);
        player.CardUseEnded += (card, isInterrupted, isSuccessDefense) => OnCardUseEnded(player, card, isInterrupted, isSuccessDefense);
    }

    public void OnStart()
    {
        foreach (var handler in handlers)
            handler.OnStart();
    }

    public void Update(FP deltaTime)
    {
        foreach (var handler in handlers)
            handler.Update(deltaTime);
    }

    public void OnHit(PlayerController player, BattleHitInfo hit, bool isLastHit)
    {
        foreach (var handler in handlers)
            handler.OnHit(player, hit, isLastHit);
    }

    public void OnGetHit(PlayerController player, BattleHitInfo hit, bool isLastHit)
    {
        foreach (var handler in handlers)
            handler.OnGetHit(player, hit, isLastHit);
    }

    void OnStatusEffect(StatusEffect effect)
    {
        foreach (var handler in handlers)
            handler.OnStatusEffect(effect);
    }

    void OnCardUseStarted(PlayerController player, PlayerBattleCard card)
    {
        foreach (var handler in handlers)
            handler.OnCardUseStarted(player, card);
    }

    void OnCardUseEnded(PlayerController player, PlayerBattleCard card, bool isInterrupted, bool isSuccessDefense)
    {
        foreach (var handler in handlers)
            handler.OnCardUseEnded(player, card, isInterrupted, isSuccessDefense);
    }
}
