namespace Quenvar.Lirra.Battle;

/// <summary>One fighter: takes its input, plays its cards, and owns the objects that it consists of.</summary>
public sealed class PlayerController
{
    public PlayerController(MainGameplayManager gameplay, PlayerBattleData data, bool isMaster)
    {
        Gameplay = gameplay;
        PlayerBattleData = data;
        IsMasterClient = isMaster;
        Source = new SinglePlayerController(this);
        Deck = new CardDeck(gameplay.Setup.Data, data.Cards, data.ExtraCards);
        AnimationController = new(MoveStates.Get(gameplay.Setup.Moves, data.Weapon));
        // Created before the states, so that it receives the events of the animation before them.
        LayeredAnimationController = new(AnimationController);
        PlayerBattleState = new(this);
        PerkController = new(this);
        StatusEffectController = new(this);
        BattleController = new(this);
        RoundStatistic = new(0);
        RecentCards = new(this);
        gameplay.EventHandlers.Follow(this);
    }

    /// <summary>A card begins, before it is paid.</summary>
    public event Action<PlayerBattleCard>? CardUseStarting;

    /// <summary>A card has begun: it is paid, and the deck has dealt the next one.</summary>
    public event Action<PlayerBattleCard>? CardUseStarted;

    /// <summary>The card, whether it was cut short, and whether it was a defence that succeeded.</summary>
    public event Action<PlayerBattleCard, bool, bool>? CardUseEnded;

    /// <summary>An input could not be taken.</summary>
    public event Action? CardCancelled;

    // Only for the display of the fight; no rule listens to these.
    public event Action<BattleHitInfo>? HitLanded;
    public event Action? Dodged;
    public event Action? Parried;
    public event Action<BattleMovementType, FP>? Walked;

    public MainGameplayManager Gameplay { get; }
    public PlayerBattleData PlayerBattleData { get; }

    /// <summary>Stepped first, and standing on the low side of the arena.</summary>
    public bool IsMasterClient { get; }
    public bool IsMyController => IsMasterClient == Gameplay.Setup.IsLocalMaster;
    public PlayerController Other => IsMasterClient ? Gameplay.Slave : Gameplay.Master;

    /// <summary>Where the input comes from; may change in the middle of a match.</summary>
    public IPlayerUpdateController Source { get; set; }
    public DeckBase Deck { get; set; }
    public AnimationController AnimationController { get; }
    public LayeredAnimationController LayeredAnimationController { get; }
    public PlayerBattleStateController PlayerBattleState { get; }
    public PlayerPerkController PerkController { get; }
    public PlayerStatusEffectController StatusEffectController { get; }
    public PlayerBattleController BattleController { get; }
    public PlayerBattleStatistic RoundStatistic { get; private set; }
    public PlayerRecentCards RecentCards { get; }

    /// <summary>Plays the fighter while it is enabled; created when the computer first takes over.</summary>
    public AIController? AI { get; private set; }

    /// <summary>The special movesets of a computer opponent; set before the first round.</summary>
    public SpecialMovesetController? MovesetController { get; set; }
    public bool IsKillAllowed => PlayerBattleData.IsAbleToKill;
    public PlayerBattleCard? LatestCard { get; private set; }
    public int LatestCardUseFrame { get; private set; }
    public BattleMovementType MoveDirection { get; private set; }

    /// <summary>Makes the fighter ready for a round.</summary>
    public void Init()
    {
        // Ends what the last round left running, before anything is made new.
        PlayerBattleState.Init();
        PerkController.Init();
        StatusEffectController.Init();
        BattleController.Reset();
        ResetPosition();
        Source.Move(BattleMovementType.None);
        LayeredAnimationController.Clear();
        AnimationController.InitializeForBattle();
        LatestCard = null;
        LatestCardUseFrame = 0;
        RoundStatistic = new(Gameplay.Score.RoundCount + 1);
        RecentCards.Reset();
        foreach (var card in PlayerBattleData.Cards)
            card.Reset(Gameplay.TourSpecialMode.GetExtraStaminaCost(card));
        MovesetController?.Reset();
    }

    public void OnRoundStart()
    {
        ResetPosition();
        LayeredAnimationController.ClearAnimation(AnimationLayer.Primary, true);
    }

    void ResetPosition()
    {
        var offset = FP.FromFloat(Gameplay.Setup.Data.GameConfig.PlayerOffsetX);
        var transform = AnimationController.Transform;
        transform.LocalPosition = IsMasterClient
            ? new(offset, FP.Zero, -BattleRange.BlockRange) : new(-offset, FP.Zero, BattleRange.BlockRange);
        transform.LocalRotation = IsMasterClient ? FPQuaternion.Identity : TransformController.HalfTurn;
    }

    /// <summary>Lets the computer play the fighter, or stops it. Difficulty and seed only count the first time.</summary>
    public void EnableAI(bool value, string? difficulty = null, int seed = 0)
    {
        AI ??= new(this, difficulty, seed);
        AI.IsEnabled = value;
        if (!value)
            SetMovementDirection(BattleMovementType.None);
    }

    public void SendCard(PlayerBattleCard card) => Source.UseCard(card.BattleID, card.IsExtraDeck);
    public void SetMovementDirection(BattleMovementType direction) => Source.Move(direction);

    public void UpdateTransactionalLogic(FP deltaTime, in InputData input)
    {
        ConsumeInput(input);
        PlayerBattleState.Update(deltaTime);
        if (BattleController.IsDead)
            return;
        BattleController.ModifyStamina(GetStaminaRate() * deltaTime, BattleTransactionSource.StaminaRegen);
        BattleController.RefillPoise();
    }

    public void UpdateNormalLogic(FP deltaTime)
    {
        AnimationController.UpdateNetworkTime(deltaTime);
        StatusEffectController.UpdateEffects(deltaTime);
    }

    void ConsumeInput(in InputData input)
    {
        if (!input.HasInput())
            return;
        if (!PlayerBattleState.IsReadyForInput)
        {
            CancelCard();
        }
        else if (input.Type == NetInputType.MoveInput)
        {
            MoveDirection = input.MoveInput;
            PlayerBattleState.GoToState(PlayerBattleStateTypes.Move);
        }
        else if (Deck.GetCardByBattleID(input.CardInput!, input.IsExtraDeck) is { } card && CanPlay(card))
        {
            PlayerBattleState.OnCardInput(card);
        }
        else
        {
            CancelCard();
        }
    }

    /// <summary>Both machines check this, since the other one may send any input.</summary>
    bool CanPlay(PlayerBattleCard card) =>
        card.BattleStaminaCost <= BattleController.CurrentStamina && (card.IsExtraDeck || Deck.IsCardOnHand(card.BattleID));

    public void CancelCard() => CardCancelled?.Invoke();

    public void UseCard(PlayerBattleCard card)
    {
        CardUseStarting?.Invoke(card);
        LatestCard = card;
        LatestCardUseFrame = Gameplay.CurrentNetworkFrame;
        BattleController.ModifyStamina(-card.BattleStaminaCost, BattleTransactionSource.CardUsage);
        RoundStatistic.OnCardUsed(card.GameDataID);
        StatusEffectController.OnCardUsed();
        if (!card.IsExtraDeck)
        {
            Deck.GenerateNextCard();
            Deck.OnUsedCard(card);
        }
        CardUseStarted?.Invoke(card);
    }

    public void OnCardUseEnded(PlayerBattleCard card, bool isInterrupted, bool isSuccessDefense) =>
        CardUseEnded?.Invoke(card, isInterrupted, isSuccessDefense);

    /// <summary>Stamina for each second; slower while the fighter attacks.</summary>
    public FP GetStaminaRate()
    {
        var config = Gameplay.Setup.Data.GameConfigLive;
        var ratio = PlayerBattleState.PrimaryCard is { IsAttack: true } ? config.StaminaAttackRatioFP : config.StaminaRatioFP;
        return ratio * Gameplay.GetStaminaRegenMultiplier() * StatusEffectController.GetStaminaMultiplier() *
            (FP.One + PerkController.EffectValues[PerkEffectValueKeys.StaminaRegen]);
    }

    internal void RaiseHitLanded(BattleHitInfo hit) => HitLanded?.Invoke(hit);
    internal void RaiseDodged() => Dodged?.Invoke();
    internal void RaiseParried() => Parried?.Invoke();
    internal void RaiseWalked(BattleMovementType direction, FP distance) => Walked?.Invoke(direction, distance);

    internal void Describe(StateTrail trail)
    {
        BattleController.Describe(trail);
        AnimationController.Describe(trail);
        PlayerBattleState.Describe(trail);
        StatusEffectController.Describe(trail);
        PerkController.Describe(trail);
        Deck.Describe(trail);
    }
}
