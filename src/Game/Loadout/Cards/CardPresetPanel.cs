namespace Quenvar.Lirra.Loadout;

/// <summary>The deck of a preset, one holder for each place. The layout group of the same object arranges them.</summary>
public sealed class CardPresetPanel : Component
{
    const float DealInterval = .04f;

    Preset? preset;

    /// <summary>Raised with the tapped holder, which may be an empty place.</summary>
    public event Action<CardHolder>? CardClicked;

    /// <summary>Level, copies and the text of an empty place.</summary>
    public bool ShowsDetails { get; set; } = true;

    public string CardClickSound { get; set; } = "GeneralClick";

    public IReadOnlyList<CardHolder> CardHolders { get; private set; } = [];

    public CardHolder? GetCardHolderByID(string cardID) => CardHolders.FirstOrDefault(holder => holder.DataCard?.ID == cardID);

    /// <summary>Shows a preset's deck and follows its changes. New cards in it are queued as seen.</summary>
    public void SetPreset(Preset shown)
    {
        preset = shown;
        var cards = shown.Cards;
        CurrentPlayer.SeenItems.Add(cards);
        foreach (var (place, holder) in CardHolders.Index())
            if (cards.ElementAtOrDefault(place) is { } card)
                holder.SetCard(card.GetGameData(), card,
                    shown.IsCompatible(card) ? CardHolderStates.Normal : CardHolderStates.WeaponIncompatible);
            else
                holder.SetEmpty();
    }

    public void HideAllNewCardIcons()
    {
        foreach (var holder in CardHolders)
            holder.ShowsNewIcon = false;
    }

    public void PlayFadeInAnimation()
    {
        foreach (var (place, holder) in CardHolders.Index())
            holder.TriggerFadeInAnimation(place * DealInterval);
    }

    protected override void OnWake()
    {
        CardHolders = [.. Enumerable.Range(0, Preset.MaxCardsInPreset).Select(_ => CreateCardHolder())];
        Keep(CurrentPlayer.PresetManager.PresetUpdated.Listen(OnPresetUpdated));
    }

    CardHolder CreateCardHolder()
    {
        var holder = World.Layouts.Build<CardHolder>(Object);
        holder.ShowsDetails = ShowsDetails;
        holder.Sound = CardClickSound;
        holder.Clicked += () => CardClicked?.Invoke(holder);
        return holder;
    }

    void OnPresetUpdated(Preset changed)
    {
        if (changed == preset)
            SetPreset(changed);
    }
}
