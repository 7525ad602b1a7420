using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Items;

/// <summary>The state of a card for the player.</summary>
public enum CardHolderStates { Normal, WeaponIncompatible, PVPRatingLocked, Undiscovered, Empty }

/// <summary>What the lower edge of a card shows about copies.</summary>
public enum CardProgress
{
    /// <summary>The copies of an owned card; nothing on others.</summary>
    Owned,

    /// <summary>The same, and an empty bar on a card that the player does not own.</summary>
    Always,

    /// <summary>The level above the bar, without the number of copies.</summary>
    Bar,

    /// <summary>The level above an empty bar, for the cards of a profile.</summary>
    Hidden,
}

/// <summary>A card wherever one is shown, except in the hand: in collections and decks, offers and rewards.</summary>
public sealed class CardHolder : Button
{
    const float FadeInTime = 0.3f;

    [Element] CardView cardImage = null!;
    [Element] SceneObject emptySlot = null!;
    [Element] Label emptySlotText = null!;
    [Element] SceneObject pvpLockedPanel = null!;
    [Element] SceneObject newCardIcon = null!;
    CardHolderStates currentState;
    float fadedIn = FadeInTime;
    bool isPictureMissing;

    /// <summary>The card shown; null in an empty slot.</summary>
    public GameDataCard? DataCard { get; private set; }

    /// <summary>The player's own copies of it, when they matter here.</summary>
    public PlayerCard? PlayerCard { get; private set; }

    public bool IsChosen { get; set { field = value; Refresh(); } }

    /// <summary>Level, copies and the text of an empty slot; offers hide them.</summary>
    public bool ShowsDetails { get; set { field = value; Refresh(); } } = true;

    public CardProgress Progress { get; set { field = value; Refresh(); } }

    /// <summary>Whether a new card of the player's own collection is marked.</summary>
    public bool ShowsNewIcon { get; set { field = value; Refresh(); } } = true;

    public CardHolderStates CurrentState
    {
        get => currentState;
        set
        {
            currentState = value;
            Refresh();
        }
    }

    /// <summary>Shows a card, with the player's copies of it if given.</summary>
    public void SetCard(GameDataCard card, PlayerCard? owned = null, CardHolderStates state = CardHolderStates.Normal)
    {
        DataCard = card;
        PlayerCard = owned;
        currentState = state;
        Refresh();
    }

    public void SetEmpty()
    {
        DataCard = null;
        PlayerCard = null;
        currentState = CardHolderStates.Empty;
        Refresh();
    }

    protected override void OnWake()
    {
        if (!CurrentPlayer.Exists)
            return;
        // Copies, level and the new mark can change while the card is shown.
        Follow(Refresh, CurrentPlayer.Data.Cards.Changed);
    }

    void Refresh()
    {
        if (cardImage == null)
            return;
        cardImage.Visible = DataCard != null;
        emptySlot.SetActive(DataCard == null);
        pvpLockedPanel.SetActive(CurrentState == CardHolderStates.PVPRatingLocked);
        emptySlotText.Visible = ShowsDetails;
        newCardIcon.SetActive(ShowsNewIcon && PlayerCard is { IsNew: true } && CurrentPlayer.Data.Cards.Contains(PlayerCard));
        if (DataCard == null)
            return;
        var relief = FighterStudio.Instance.Pictures.Card(DataCard);
        isPictureMissing = relief == null;
        cardImage.Card = new(DataCard.Rarity.Value)
        {
            Kind = DataCard.CardType?.Value ?? "",
            Weapon = DataCard.WeaponType?.Symbol,
            Cost = DataCard.StaminaCost,
            IsLocked = CurrentState == CardHolderStates.PVPRatingLocked,
            Move = DataCard.Move,
            Relief = relief,
            State = IsChosen ? ControlState.Selected : ControlState.Normal,
        };
        cardImage.Grey = CurrentState == CardHolderStates.Normal ? 0 : 1;
        var isMaximumLevel = PlayerCard?.IsMaximumLevel() == true;
        cardImage.Material = CurrentState == CardHolderStates.Normal ? RarityShine.Find(DataCard.Rarity, isMaximumLevel) : null;
        if (ShowsDetails && CurrentState is CardHolderStates.Normal or CardHolderStates.WeaponIncompatible)
            cardImage.Card = WithProgress(cardImage.Card, DataCard.Rarity);
        var light = (byte)(CurrentState is CardHolderStates.Undiscovered or CardHolderStates.PVPRatingLocked ? 140 : 255);
        cardImage.Tint = new(light, light, light);
    }

    CardPicture WithProgress(CardPicture card, Rarity rarity)
    {
        if (PlayerCard == null && Progress == CardProgress.Owned)
            return card;
        var level = PlayerCard?.Level ?? 1;
        var needed = GameData.Current.GetCardLevelByLevelAndRarity(rarity, level)?.CardRequired ?? 0;
        card = card with { Level = Gilded("inventory/card/lv".Format(level)), CopiesNeeded = Math.Max(needed, 1) };
        return Progress == CardProgress.Hidden ? card with { CopiesText = "" }
            : needed == 0 ? card with { Copies = 1, IsMaxed = true, CopiesText = Gilded("common/misc/max".Get()) }
            : card with { Copies = PlayerCard?.Amount ?? 0, CopiesText = Progress == CardProgress.Bar ? "" : null };

        string Gilded(string text) => needed == 0 ? $"<color=gold>{text}</color>" : text;
    }

    /// <summary>
    /// Lets the card appear after some seconds, for cards that are dealt one by one. A negative delay has passed already.
    /// </summary>
    public void TriggerFadeInAnimation(float delay = 0) => ShowFadeIn(-delay);

    void ShowFadeIn(float time)
    {
        fadedIn = time;
        var share = Math.Clamp(time / FadeInTime, 0, 1);
        Object.GetOrAdd<CanvasGroup>().Alpha = 2 * share;
        Rect.Scale = new(float.Lerp(0.86f, 1, Ease.OutBack.At(share)));
    }

    protected override void OnFrame()
    {
        if (fadedIn < FadeInTime)
            ShowFadeIn(fadedIn + Clock.UnscaledDelta);
        if (isPictureMissing && DataCard != null && FighterStudio.Instance.Pictures.Card(DataCard) is { } relief)
        {
            cardImage.Card = cardImage.Card with { Relief = relief };
            isPictureMissing = false;
        }
    }
}
