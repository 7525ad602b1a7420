using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The hand of the player's fighter. A card is played with a press, or with the number of its place.</summary>
public sealed class CardPanel : Component
{
    const float ShowCardDelay = .1f;

    // Whoever presses a moment too early meant the first moment in which it works.
    const double Patience = .35;

    static readonly Key[] keys = [Key.D1, Key.D2, Key.D3, Key.D4];

    [Element] BattleCardHolder card1 = null!;
    [Element] BattleCardHolder card2 = null!;
    [Element] BattleCardHolder card3 = null!;
    [Element] BattleCardHolder card4 = null!;
    [Element] BattleCardHolder next = null!;
    [Element] SceneObject keyHints = null!;
    BattleCardHolder[] holders = [];
    PlayerController? player;
    BattleCardHolder? selected, wanted;
    double wantedSince;

    /// <summary>There is not enough stamina for the card that was pressed, nor will there be in a moment.</summary>
    public event Action? Refused;

    /// <summary>A lesson decides what can be played.</summary>
    public Func<PlayerBattleCard, bool>? IsAllowed { get; set; }

    /// <summary>Whoever watches sees the hand, but plays nothing of it.</summary>
    public bool IsWatched
    {
        get;
        set => keyHints.SetActive(!(field = value));
    }

    public IReadOnlyList<BattleCardHolder> CardHolders => holders;
    public BattleCardHolder NextCardHolder => next;

    /// <summary>The key that plays the card of a holder.</summary>
    public Panel KeyHintOf(BattleCardHolder holder) => keyHints.GetAllInChildren<Panel>()[Array.IndexOf(holders, holder)];

    /// <summary>Its card has been pressed and has not begun yet.</summary>
    public bool IsWanted(BattleCardHolder holder) => holder == wanted || holder == selected;

    protected override void OnWake()
    {
        holders = [card1, card2, card3, card4];
        foreach (var holder in holders)
            holder.PointerPressed += _ => Want(holder);
        WhileAlive(OnKey, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
        var loop = BattleLoop.Instance;
        WhileAlive(TryUse, on => loop.Stepping += on, off => loop.Stepping -= off);
    }

    /// <summary>Begins a round with the hand that was dealt.</summary>
    public void InitCards(PlayerController player)
    {
        Leave();
        this.player = player;
        player.CardUseStarted += OnCardConsumed;
        player.CardCancelled += OnCardCancelled;
        selected = wanted = null;
        var hand = player.Deck.HandCards.Where(card => card != player.Deck.GetNextCard()).ToArray();
        foreach (var (i, holder) in holders.Index())
        {
            holder.Perks = player.PerkController;
            holder.Put(hand.ElementAtOrDefault(i));
            holder.Visible = false;
        }
        next.Perks = player.PerkController;
        next.Put(player.Deck.GetNextCard());
        next.Play("NextCard_In");
        InterfaceSounds.Play("CardLayedout");
        StartRoutine(Deal());
    }

    IEnumerator Deal()
    {
        foreach (var holder in holders)
        {
            holder.Visible = true;
            holder.Play("Card_BattleIntro");
            yield return Wait.Seconds(ShowCardDelay);
        }
    }

    void Leave()
    {
        player?.CardUseStarted -= OnCardConsumed;
        player?.CardCancelled -= OnCardCancelled;
    }

    protected override void OnDestroy() => Leave();

    void OnKey(Key key)
    {
        var place = Array.IndexOf(keys, key);
        if (place >= 0 && IsActive)
            Want(holders[place]);
    }

    void Want(BattleCardHolder holder)
    {
        if (IsWatched || Object.GetInParents<BaseDialog>() is { Interactable: false })
            return;
        if (holder.Card != null && IsAllowed?.Invoke(holder.Card) == false)
        {
            holder.Refuse();
        }
        else if (player != null && holder.Card is { } card && IsTooDear(card, player))
        {
            holder.Refuse();
            InterfaceSounds.Play("TextMaxDuplicate");
            Refused?.Invoke();
        }
        else
        {
            (wanted, wantedSince) = (holder, Clock.Time);
        }
    }

    static bool IsTooDear(PlayerBattleCard card, PlayerController player) =>
        card.BattleStaminaCost > (float)player.BattleController.CurrentStamina + (float)player.GetStaminaRate() * Patience;

    /// <summary>Right before each step, so that it takes what was pressed in this frame.</summary>
    void TryUse()
    {
        if (wanted == null || player == null)
            return;
        if (player.Gameplay.IsPaused)
        {
            wantedSince = Clock.Time;
        }
        else if (Clock.Time - wantedSince > Patience)
        {
            wanted.Refuse();
            wanted = null;
        }
        else if (selected == null && CanUse(wanted))
        {
            selected = wanted;
            wanted = null;
            selected.Play("Card_Select");
            player.SendCard(selected.Card!);
        }
    }

    bool CanUse(BattleCardHolder holder) => holder is { Card: { } card, IsChanging: false } && player!.Gameplay.IsRoundActive
        && player is { AI: not { IsEnabled: true }, PlayerBattleState.IsReadyForInput: true } && player.BattleController.CurrentStamina >= card.BattleStaminaCost && IsAllowed?.Invoke(card) != false;

    /// <summary>The fighter begins a card: his own player's, or one that the computer chose for him.</summary>
    void OnCardConsumed(PlayerBattleCard card)
    {
        if (!card.IsExtraDeck && Array.Find(holders, holder => holder.Card == card) is { } used)
        {
            // A viewer did not choose the card, and needs a moment to see which one it was.
            used.Put(next.Card, IsWatched ? "Card_Marked" : "Card_Use");
            next.Put(player!.Deck.GetNextCard(), "NextCard_Out");
            // A press that still waits was meant for the card that is gone, not for the one that takes its place.
            wanted = wanted == used ? null : wanted;
            InterfaceSounds.Play("CardTransition");
        }
        selected = null;
    }

    /// <summary>A fight that stands still for a blow takes no card, so one that was just pressed is tried again.</summary>
    void OnCardCancelled()
    {
        selected?.Play("Card_Normal");
        if (Clock.Time - wantedSince <= Patience)
            wanted ??= selected;
        selected = null;
    }

    protected override void OnFrame()
    {
        if (player == null)
            return;
        var stamina = (float)player.BattleController.CurrentStamina;
        var isReady = player.PlayerBattleState.IsReadyForInput && selected == null;
        foreach (var holder in holders)
        {
            if (holder.Card is not { } card)
                continue;
            // A card that a lesson explains is lit although it cannot be played.
            var isLit = holder.Object.IsLifted || isReady && IsAllowed?.Invoke(card) != false;
            holder.Update(stamina, isLit, holder == selected || card == player.PlayerBattleState.NextCard);
        }
    }
}
