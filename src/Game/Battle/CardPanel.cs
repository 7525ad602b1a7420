using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The hand of the player's fighter. A card is played with a press, or with the number key of its slot.</summary>
public sealed class CardPanel : Component
{
    const float ShowCardDelay = .1f;

    // Seconds for which an early press is kept and tried again.
    const double InputBufferTime = .35;

    static readonly Key[] keys = [Key.D1, Key.D2, Key.D3, Key.D4];

    [Element] BattleCardHolder card1 = null!;
    [Element] BattleCardHolder card2 = null!;
    [Element] BattleCardHolder card3 = null!;
    [Element] BattleCardHolder card4 = null!;
    [Element] BattleCardHolder next = null!;
    [Element] SceneObject keyHints = null!;
    BattleCardHolder[] holders = [];
    PlayerController? player;
    BattleCardHolder? selected, pressed;
    double pressedSince;

    /// <summary>Raised when the pressed card costs more stamina than there is or soon will be.</summary>
    public event Action? Refused;

    /// <summary>Set by the tutorial to restrict the cards that can be played.</summary>
    public Func<PlayerBattleCard, bool>? IsAllowed { get; set; }

    /// <summary>A viewer sees the hand, but cannot play its cards.</summary>
    public bool IsWatched
    {
        get;
        set => keyHints.SetActive(!(field = value));
    }

    public IReadOnlyList<BattleCardHolder> CardHolders => holders;

    /// <summary>The key that plays the card of a holder.</summary>
    public Panel KeyHintOf(BattleCardHolder holder) => keyHints.GetAllInChildren<Panel>()[Array.IndexOf(holders, holder)];

    /// <summary>True while a pressed card has not begun yet.</summary>
    public bool IsPending(BattleCardHolder holder) => holder == pressed || holder == selected;

    protected override void OnWake()
    {
        holders = [card1, card2, card3, card4];
        foreach (var holder in holders)
            holder.PointerPressed += _ => Press(holder);
        WhileAlive(OnKey, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
        var loop = BattleLoop.Instance;
        WhileAlive(TryUse, on => loop.Stepping += on, off => loop.Stepping -= off);
    }

    /// <summary>Begins a round with the hand that was dealt.</summary>
    public void InitCards(PlayerController player)
    {
        if (this.player != player)
        {
            WhileAlive(OnCardConsumed, on => player.CardUseStarted += on, off => player.CardUseStarted -= off);
            WhileAlive(OnCardCancelled, on => player.CardCancelled += on, off => player.CardCancelled -= off);
        }
        this.player = player;
        selected = pressed = null;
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

    void OnKey(Key key)
    {
        var place = Array.IndexOf(keys, key);
        if (place >= 0 && IsActive)
            Press(holders[place]);
    }

    void Press(BattleCardHolder holder)
    {
        if (IsWatched || Object.GetInParents<BaseDialog>() is { Interactable: false })
            return;
        if (holder.Card != null && IsAllowed?.Invoke(holder.Card) == false)
        {
            holder.Refuse();
        }
        else if (player != null && holder.Card is { } card && IsUnaffordable(card, player))
        {
            holder.Refuse();
            SoundManager.Instance.Play(SoundLibrary.Instance.Get(SoundIDs.CardTransition, "card-refused"));
            Refused?.Invoke();
        }
        else
        {
            pressed = holder;
            pressedSince = Clock.Time;
        }
    }

    static bool IsUnaffordable(PlayerBattleCard card, PlayerController player) =>
        card.BattleStaminaCost > (float)player.BattleController.CurrentStamina + (float)player.GetStaminaRate() * InputBufferTime;

    /// <summary>Called right before each step, so that the step includes a press of this frame.</summary>
    void TryUse()
    {
        if (pressed == null || player == null)
            return;
        if (player.Gameplay.IsPaused)
        {
            pressedSince = Clock.Time;
        }
        else if (Clock.Time - pressedSince > InputBufferTime)
        {
            pressed.Refuse();
            pressed = null;
        }
        else if (selected == null && CanUse(pressed))
        {
            selected = pressed;
            pressed = null;
            selected.Play("Card_Select");
            player.SendCard(selected.Card!);
        }
    }

    bool CanUse(BattleCardHolder holder) => holder is { Card: { } card, IsChanging: false } && player!.Gameplay.IsRoundActive
        && player is { AI: not { IsEnabled: true }, PlayerBattleState.IsReadyForInput: true }
        && player.BattleController.CurrentStamina >= card.BattleStaminaCost && IsAllowed?.Invoke(card) != false;

    /// <summary>Called when the fighter begins a card, whether the player or the computer has chosen it.</summary>
    void OnCardConsumed(PlayerBattleCard card)
    {
        if (!card.IsExtraDeck && Array.Find(holders, holder => holder.Card == card) is { } used)
        {
            // A viewer did not choose the card, and needs a moment to see which one it was.
            used.Put(next.Card, IsWatched ? "Card_Marked" : "Card_Use");
            next.Put(player!.Deck.GetNextCard(), "NextCard_Out");
            // A pending press of this slot was meant for the old card.
            pressed = pressed == used ? null : pressed;
            if (IsActive)
                InterfaceSounds.Play("CardTransition");
        }
        selected = null;
    }

    void OnCardCancelled()
    {
        selected?.Play("Card_Normal");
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
            // A card that the tutorial explains is lit although it cannot be played.
            var isLit = holder.Object.IsLifted || isReady && IsAllowed?.Invoke(card) != false;
            holder.Update(stamina, isLit, holder == selected || card == player.PlayerBattleState.NextCard);
        }
    }
}
