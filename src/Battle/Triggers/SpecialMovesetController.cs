/*
 * Picks a special moveset for one fighter from battle events and tracks it until it has cooled
 * down. Receive passes an event to the movesets' triggers; one that fires reaches OnTriggered,
 * which may make its moveset pending. The caller then uses StartMoveset to turn pending into
 * active and EndMoveset to begin the cooldown. At most one moveset is pending and one active, and
 * cooldowns are measured on the gameplay's clock.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>A sequence of cards with the condition that triggers it.</summary>
public sealed class Moveset(PlayerController player, GameDataMoveset data)
{
    FP cooldownEnd;

    public GameDataMoveset Data => data;
    public TriggerHandler Trigger { get; } = new(player, data.Condition!, data.ConditionValue);
    public bool IsActive { get; private set; }

    public void Reset() => cooldownEnd = FP.Zero;
    public void OnActivated() => IsActive = true;

    public void OnDeactivated(FP time)
    {
        IsActive = false;
        // The cooldown counts from the end of the moveset: ended at 30 with a Cooldown of 8, it is
        // ready again from 38 on.
        cooldownEnd = time + data.Cooldown;
    }

    public bool IsCooledDown(FP time) => !IsActive && time >= cooldownEnd;
}

/// <summary>Chooses the moveset that a computer opponent plays next. The opponent plays its cards like any others.</summary>
public sealed class SpecialMovesetController : BattleEventHandler
{
    readonly PlayerController player;
    readonly Random random;

    /// <param name="random">Decides ties. It needs no shared seed: what the opponent plays reaches the fight as input.</param>
    public SpecialMovesetController(PlayerController player, IEnumerable<GameDataMoveset> movesets, Random? random = null)
    {
        this.player = player;
        this.random = random ?? Random.Shared;
        // Movesets without a condition are dropped, since the Moveset constructor relies on having
        // one.
        Movesets = [.. movesets.Where(data => data.Condition != null).Select(data => new Moveset(player, data))];
        foreach (var moveset in Movesets)
            moveset.Trigger.Triggered += () => OnTriggered(moveset);
    }

    public IReadOnlyList<Moveset> Movesets { get; }

    /// <summary>The moveset that was chosen and has not started yet.</summary>
    public Moveset? PendingSet { get; private set; }
    public Moveset? ActiveSet { get; private set; }

    FP Time => player.Gameplay.Time;

    public void StartMoveset()
    {
        if (!Check.That(PendingSet != null, "SpecialMoveset, there isn't pending moveset"))
            return;
        ActiveSet = PendingSet;
        PendingSet = null;
        ActiveSet!.OnActivated();
    }

    public void EndMoveset()
    {
        if (!Check.That(ActiveSet != null, "SpecialMoveset, moveset ended when there are none active"))
            return;
        ActiveSet!.OnDeactivated(Time);
        ActiveSet = null;
    }

    public void Reset()
    {
        PendingSet = null;
        // Must come before the loop below: EndMoveset starts a cooldown, which the loop then
        // clears.
        if (ActiveSet != null)
            EndMoveset();
        foreach (var moveset in Movesets)
            moveset.Reset();
    }

    void OnTriggered(Moveset moveset)
    {
        // A trigger refused here is not remembered; it has to fire again later.
        if (ActiveSet == null && moveset.IsCooledDown(Time) && IsHigherPriority(moveset))
            PendingSet = moveset;
    }

    /// <summary>
    /// The lower number wins, so priority 1 replaces 2. Equal priorities toss a coin per
    /// challenger: if three fire in turn, the last is kept half the time and the first two a
    /// quarter each.
    /// </summary>
    bool IsHigherPriority(Moveset moveset) => PendingSet == null || moveset.Data.Priority < PendingSet.Data.Priority ||
        (moveset.Data.Priority == PendingSet.Data.Priority && random.Next(2) == 1);

    public override void Receive(in BattleEvent item)
    {
        // Conditions checked at each update could fire again every step and toss the coin anew, so
        // they rest while a choice is pending. Other events still get through and can replace it.
        if (item.Type == TriggerType.Update && PendingSet != null)
            return;
        foreach (var moveset in Movesets)
            moveset.Trigger.Receive(item);
    }
}
