using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Items;

/// <summary>What a card is to the player.</summary>
public enum CardHolderStates { Normal, WeaponIncompatible, PVPRatingLocked, Undiscovered, Empty }

/// <summary>A card wherever one is shown: in collections and decks, offers and rewards, and in the hand.</summary>
public sealed class CardHolder : Button
{
    // Shares of the way to the target in a second.
    const float CooldownSpeed = 10, DisableSpeed = 10;
    const float DisabledBrightness = 0.35f;

    [Element] CardView cardImage = null!;
    [Element] SceneObject emptySlot = null!;
    [Element] SceneObject pvpLockedPanel = null!;
    [Element] SceneObject newCardIcon = null!;
    CardHolderStates currentState;
    float targetCooldown = 1, brightness = 1;
    bool isPictureMissing;

    /// <summary>The card shown; null in an empty slot.</summary>
    public GameDataCard? DataCard { get; private set; }

    /// <summary>The player's own copies of it, when they matter here.</summary>
    public PlayerCard? PlayerCard { get; private set; }

    public bool IsDisabled { get; private set; }
    public bool IsChosen { get; set { field = value; Refresh(); } }

    /// <summary>Level and copies; the hand and offers go without.</summary>
    public bool ShowsDetails { get; set { field = value; Refresh(); } } = true;

    public CardHolderStates CurrentState
    {
        get => currentState;
        set
        {
            currentState = value;
            Refresh();
        }
    }

    /// <summary>Shows a card, with what the player has of it or without.</summary>
    public void SetCard(GameDataCard card, PlayerCard? owned = null, CardHolderStates state = CardHolderStates.Normal)
    {
        (DataCard, PlayerCard, currentState) = (card, owned, state);
        Refresh();
    }

    public void SetEmpty()
    {
        (DataCard, PlayerCard, currentState) = (null, null, CardHolderStates.Empty);
        Refresh();
    }

    protected override void OnWake()
    {
        base.OnWake();
        if (!CurrentPlayer.Exists)
            return;
        // Copies, level and the new mark change while the card lies on the screen.
        var cards = CurrentPlayer.Data.Cards;
        Follow(Refresh, cards.Changed);
    }

    void Refresh()
    {
        if (cardImage == null)
            return;
        cardImage.Visible = DataCard != null;
        emptySlot.SetActive(DataCard == null);
        pvpLockedPanel.SetActive(CurrentState == CardHolderStates.PVPRatingLocked);
        newCardIcon.SetActive(PlayerCard is { IsNew: true });
        if (DataCard == null)
            return;
        var relief = FighterStudio.Instance.Pictures.Card(DataCard);
        isPictureMissing = relief == null;
        cardImage.Card = new(DataCard.Rarity.Value)
        {
            Kind = DataCard.CardType?.Value ?? "",
            Weapon = WeaponSymbol(DataCard.WeaponType),
            Cost = DataCard.StaminaCost,
            Move = DataCard.Move,
            Relief = relief,
            State = IsChosen ? ControlState.Selected : ControlState.Normal,
        };
        cardImage.Grey = CurrentState == CardHolderStates.Normal ? 0 : 1;
        if (ShowsDetails && PlayerCard != null && CurrentState is CardHolderStates.Normal or CardHolderStates.WeaponIncompatible)
            ShowProgress(PlayerCard, DataCard.Rarity);
        ShowBrightness();
    }

    void ShowProgress(PlayerCard owned, Rarity rarity)
    {
        var level = "inventory/card/lv".Format(owned.Level);
        if (owned.IsMaximumLevel())
        {
            cardImage.Card = cardImage.Card with { Level = $"<color=gold>{level} {"common/misc/max".Get()}</color>" };
            return;
        }
        var needed = GameData.Current.GetCardLevelByLevelAndRarity(rarity, owned.Level)?.CardRequired ?? 0;
        cardImage.Card = cardImage.Card with { Level = level, Copies = owned.Amount, CopiesNeeded = needed };
    }

    /// <summary>Lets the card appear, for decks that are dealt out one by one.</summary>
    public void TriggerFadeInAnimation() => Get<Animator>()?.Play("Intro");

    public static string WeaponSymbol(WeaponType? weapon) =>
        weapon == WeaponType.LongSword ? "sword" : weapon == WeaponType.SwordAndShield ? "shield" : "axe";

    /// <summary>How much of the card's cost is there. Less shows at once, more rises.</summary>
    public void SetCoolDown(float ratio)
    {
        targetCooldown = Math.Clamp(ratio, 0, 1);
        cardImage.Charge = Math.Min(cardImage.Charge, targetCooldown);
    }

    /// <summary>Steps back into the dark while the player cannot act.</summary>
    public void Disable() => IsDisabled = true;

    public void Enable()
    {
        IsDisabled = false;
        cardImage.Charge = targetCooldown;
    }

    protected override void OnFrame()
    {
        if (isPictureMissing && DataCard != null && FighterStudio.Instance.Pictures.Card(DataCard) is { } relief)
        {
            cardImage.Card = cardImage.Card with { Relief = relief };
            isPictureMissing = false;
        }
        var wanted = IsDisabled ? DisabledBrightness : 1;
        if (brightness != wanted)
        {
            brightness = Approach(brightness, wanted, DisableSpeed);
            ShowBrightness();
        }
        if (!IsDisabled && cardImage.Charge != targetCooldown)
            cardImage.Charge = Approach(cardImage.Charge, targetCooldown, CooldownSpeed);
    }

    float Approach(float from, float to, float speed) =>
        Math.Abs(to - from) < 0.01f ? to : from + (to - from) * Ease.InOut.At(Math.Clamp(Clock.UnscaledDelta * speed, 0, 1));

    void ShowBrightness()
    {
        var light = CurrentState is CardHolderStates.Undiscovered or CardHolderStates.PVPRatingLocked ? brightness * 0.55f : brightness;
        var grey = (byte)(255 * light);
        cardImage.Tint = new(grey, grey, grey);
    }
}
