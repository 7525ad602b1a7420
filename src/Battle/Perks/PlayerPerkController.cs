/*
 * Turns activated perks into effects on one fighter. Receive passes events to the fighter's own
 * perks; one that activates calls AddEffect on the controller of its target and waits in
 * applyingPerks. ProcessNonPassivePerks executes the waiting perks that act once, while
 * ProcessPassivePerks moves the lasting ones to appliedPerks and calls Hold for those that start
 * or stop being the best of their group. Init has to run before the first hit event, as the
 * entries of effectPerks are null until then.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>
/// The perks of one fighter, and those of either fighter that act on it. Of each group only the best one counts.
/// </summary>
public sealed class PlayerPerkController(PlayerController player) : BattleEventHandler
{
    static readonly int executionTypes = Enum.GetValues<ExecutionType>().Length;

    readonly List<PlayerPerk> ownPerks = [];
    readonly List<PlayerPerk> applyingPerks = [];

    // Both by execution type: all perks in effect, and the best of each group.
    readonly List<PlayerPerk>?[] appliedPerks = new List<PlayerPerk>?[executionTypes];
    readonly PlayerPerk[][] effectPerks = new PlayerPerk[executionTypes][];

    public event Action<PlayerPerk>? PerkEffectActivated;
    public event Action<PlayerPerk>? PerkEffectDeactivated;

    public PlayerController Player => player;
    public PerkEffectValues EffectValues { get; private set; } = new();
    public IReadOnlyList<PlayerPerk> OwnPerks => ownPerks;
    public IEnumerable<PlayerPerk> AppliedPerks => appliedPerks.SelectMany(perks => perks ?? []);

    public void Init()
    {
        ownPerks.Clear();
        applyingPerks.Clear();
        Array.Clear(appliedPerks);
        // One empty array is shared by all types, which works because UpdateEffectPerks replaces
        // the entries and never writes into them.
        Array.Fill(effectPerks, []);
        var data = player.PlayerBattleData;
        ownPerks.AddRange(data.EquipmentPerks.Concat(data.AIPerks)
            .Where(perk => perk.GameData is { PerkEffect: not null, PerkCondition: not null })
            .Select(perk => new PlayerPerk(player, perk)));
        EffectValues = new();
    }

    public void AddEffect(PlayerPerk perk)
    {
        if (!applyingPerks.Contains(perk))
            applyingPerks.Add(perk);
    }

    /// <summary>Executes the perks that act once. One that is not the best of its group is dropped without effect.</summary>
    public void ProcessNonPassivePerks()
    {
        if (applyingPerks.Count == 0)
            return;
        foreach (var perk in GetEffectivePerks(applyingPerks))
        {
            if (perk.IsPassive)
                continue;
            perk.Execute();
            PerkEffectActivated?.Invoke(perk);
        }
        applyingPerks.RemoveAll(perk => !perk.IsPassive);
    }

    /// <summary>Starts and ends lasting perks.</summary>
    public void ProcessPassivePerks()
    {
        var isChanged = false;
        for (var i = 0; i < applyingPerks.Count; i++)
        {
            var perk = applyingPerks[i];
            if (!perk.IsPassive)
                continue;
            applyingPerks.RemoveAt(i--);
            var perks = appliedPerks[(int)perk.Effect.Execution] ??= [];
            // A perk that ended and activated again since the last call is still listed, and its
            // effect goes on without a break.
            if (perks.Contains(perk))
                continue;
            perks.Add(perk);
            isChanged = true;
        }
        // The operator |= evaluates its right side even when isChanged is already true, so each
        // list loses its ended perks; with || the later lists would be skipped.
        foreach (var perks in appliedPerks)
            isChanged |= perks?.RemoveAll(static perk => !perk.IsActive) > 0;
        if (isChanged)
            UpdateEffectPerks();
    }

    void UpdateEffectPerks()
    {
        List<PlayerPerk> activated = [], deactivated = [];
        for (var type = 0; type < appliedPerks.Length; type++)
        {
            var old = effectPerks[type];
            var now = effectPerks[type] = [.. GetEffectivePerks(appliedPerks[type] ?? [])];
            activated.AddRange(now.Except(old));
            deactivated.AddRange(old.Except(now));
        }
        // Endings come before beginnings. If a perk of 0.2 displaces a worse one of 0.1 in its
        // group, the sum goes from 0.1 to 0 to 0.2. The displaced perk may still be active; it
        // then stays in appliedPerks and can come back when the better one ends.
        foreach (var perk in deactivated)
        {
            perk.Effect.Hold?.Invoke(perk, -1);
            PerkEffectDeactivated?.Invoke(perk);
        }
        foreach (var perk in activated)
        {
            perk.Effect.Hold?.Invoke(perk, 1);
            PerkEffectActivated?.Invoke(perk);
        }
    }

    /// <summary>The best of each group, in the order in which the groups first appear; of equals the last one.</summary>
    static List<PlayerPerk> GetEffectivePerks(List<PlayerPerk> perks)
    {
        List<PlayerPerk> best = [];
        foreach (var perk in perks)
        {
            var index = best.FindIndex(held => held.GameData.PerkGroup == perk.GameData.PerkGroup);
            if (index < 0)
                best.Add(perk);
            else if (!IsBetter(best[index], perk))
                best[index] = perk;
        }
        return best;
    }

    static bool IsBetter(PlayerPerk perk, PlayerPerk than) =>
        GameDataPerk.IsBetterPerk(than.GameData, than.PerkValue, perk.GameData, perk.PerkValue);

    public override void Receive(in BattleEvent item)
    {
        // Hits come first, with the perks chosen before this event: a perk that this hit activates
        // does not act on it yet, and one that this hit ends still does.
        if (item.Hit != null && item.Player == player)
            ExecuteOnHit(item.Type == TriggerType.OnHit ? ExecutionType.OnHit : ExecutionType.OnGetHit, item.Hit);
        foreach (var perk in ownPerks)
            perk.Receive(item);
        if (item.Type == TriggerType.Update)
            ReduceStaminaCosts();
        else if (item.Type == TriggerType.CardUseStart)
            OnCardUseStarted();
    }

    void ExecuteOnHit(ExecutionType type, BattleHitInfo hit)
    {
        // The choice changes only in ProcessPassivePerks and Init, so it can still hold perks that
        // have ended since.
        foreach (var perk in effectPerks[(int)type])
            if (perk.IsActive)
                perk.Effect.OnHit!(perk, hit);
    }

    void ReduceStaminaCosts()
    {
        // Once made, the list stays even when it is empty, so after the last such perk ends the
        // reduction is set back to 0.
        if (appliedPerks[(int)ExecutionType.StaminaCost] is not { } reducing)
            return;
        foreach (var card in player.PlayerBattleData.Cards)
            if (card != player.PlayerBattleState.NextCard)
                card.SetPerkStaminaModification(-GetStaminaReduction(reducing, card));
    }

    /// <summary>
    /// Chooses for each card from all applied perks, because the best of a group may not match this
    /// card. Only one counts, across groups too: reductions of 1 and 2 do not add up to 3.
    /// </summary>
    static int GetStaminaReduction(List<PlayerPerk> perks, PlayerBattleCard card)
    {
        PlayerPerk? best = null;
        foreach (var perk in perks)
            if (perk.IsStaminaCostReduced(card) && (best == null || !IsBetter(best, perk)))
                best = perk;
        return best == null ? 0 : (int)best.PerkValue;
    }

    /// <summary>Either fighter's card draws anew whether attacks can be stopped.</summary>
    void OnCardUseStarted()
    {
        EffectValues.IsUnstoppable = EffectValues.RandomUnstoppable(player.Gameplay.Randomizer);
        EffectValues.IsStealHP = false;
    }

    internal void Describe(StateTrail trail)
    {
        EffectValues.Describe(trail);
        // Perks of the opponent that act on this fighter are left out; the opponent's controller
        // describes them among its own.
        foreach (var perk in ownPerks)
        {
            trail.Add("IsPerkActive", perk.IsActive);
            trail.Add("PerkTime", perk.ElapsedActiveTime);
        }
    }
}
