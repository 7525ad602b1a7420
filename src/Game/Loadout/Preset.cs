namespace Quenvar.Lirra.Loadout;

/// <summary>
/// The equipment and deck of one of a player's nine loadouts. Changes are local until <see cref="PresetManager"/> uploads them.
/// </summary>
public sealed class Preset
{
    readonly Player player;

    /// <summary>Equipment ids by slot.</summary>
    readonly string?[] equipments = new string?[(int)Enum.GetValues<EquipmentSlotType>().Max() + 1];

    /// <summary>Card ids by deck position; null where a card was removed.</summary>
    readonly List<string?> deck = [];

    /// <summary>The empty positions in <see cref="deck"/>, the most recently emptied on top.</summary>
    readonly Stack<int> emptyPositions = [];

    internal Preset(Player player, int id)
    {
        this.player = player;
        ID = id;
        WeaponType = PresetRules.GetWeaponType(id);
        Sequence = (id - 1) % PresetRules.PresetsPerWeapon + 1;
        Load();
    }

    public int ID { get; }
    public WeaponType WeaponType { get; }

    /// <summary>Its place among the presets of its weapon, from 1.</summary>
    public int Sequence { get; }

    /// <summary>It differs from what the server has.</summary>
    public bool IsDirty { get; private set; }

    /// <summary>Counts changes, so that an upload's reply can tell whether the preset changed meanwhile.</summary>
    internal int Version { get; private set; }

    public static int MaxCardsInPreset => GameData.Current.GameConfig.PresetCardAmount;

    public IReadOnlyList<PlayerEquipment> Equipments =>
        [.. equipments.Select(player.Data.Equipments.Find).OfType<PlayerEquipment>()];
    public IReadOnlyList<PlayerCard> Cards => [.. deck.Select(player.Data.Cards.Find).OfType<PlayerCard>()];
    public PlayerEquipment? Weapon => this[EquipmentSlotType.Weapon];
    public PlayerEquipment? this[EquipmentSlotType slot] => player.Data.Equipments.Find(equipments[(int)slot]);

    public bool Has(PlayerEquipment equipment) => equipments.Contains(equipment.EquipmentDbId);
    public bool Has(PlayerCard card) => deck.Contains(card.GameDataID);

    /// <summary>A piece in every slot, and the right weapon.</summary>
    public bool IsEquipmentValid => PresetRules.IsEquipmentValid(GameData.Current, ID, Equipments);
    public bool IsValid => PresetRules.IsValid(GameData.Current, ID, Equipments, Cards);

    public bool IsCompatible(PlayerCard card) => card.GetGameData().WeaponType == WeaponType;

    /// <summary>Armour fits every preset, a weapon only those of its type.</summary>
    public bool IsCompatible(PlayerEquipment equipment) => (equipment.GetWeaponType() ?? WeaponType) == WeaponType;

    /// <summary>Of the worn perks of one group only the best takes effect; equal ones all count as active.</summary>
    public bool IsPerkActive(GameDataEquipmentPerk perk, PlayerEquipment carrier) => !Equipments.Any(worn => worn.GetPerksGameData().Any(
        other => other.PerkGroup == perk.PerkGroup
            && GameDataPerk.IsBetterPerk(perk, carrier.GetPerkValue(perk.ID), other, worn.GetPerkValue(other.ID))));

    public int Power => EquipmentPowerCalculator.GetEquipmentsPower(GameData.Current, player.Profile.Level, Equipments);

    /// <summary>The average stamina cost of the deck's cards, rounded.</summary>
    public int GetAverageStamina() =>
        Cards is { Count: > 0 } cards ? (int)Math.Round(cards.Average(card => card.GetGameData().StaminaCost)) : 0;

    /// <summary>Replaces the piece in the equipment's slot.</summary>
    public void Equip(PlayerEquipment equipment)
    {
        equipments[(int)equipment.GetSlotType()] = equipment.EquipmentDbId;
        MarkChanged();
    }

    /// <summary>Puts a card into the most recently emptied position, or at the end.</summary>
    public bool Add(PlayerCard card)
    {
        if (!Check.That(Cards.Count < MaxCardsInPreset, $"CardPreset exceeding limit: {MaxCardsInPreset}")
            || !Check.That(!Has(card), "CardPreset already contained this card")
            || !Check.That(IsCompatible(card), "The card is for another weapon"))
            return false;
        Insert(card);
        MarkChanged();
        return true;
    }

    public void Remove(PlayerCard card)
    {
        if (!Check.That(Has(card), "CardPreset don't contain this card"))
            return;
        Vacate(card);
        MarkChanged();
    }

    /// <summary>Puts a card in the place of another, also in a full deck.</summary>
    public void Swap(PlayerCard addingCard, PlayerCard removingCard)
    {
        if (!Check.That(Has(removingCard) && !Has(addingCard) && IsCompatible(addingCard), "These cards cannot be swapped"))
            return;
        Vacate(removingCard);
        Insert(addingCard);
        MarkChanged();
    }

    /// <summary>Fills the deck: with the cards of another preset, then those every player begins with, then any that suit.</summary>
    public void FillDeck(Preset? source = null)
    {
        var sourceCards = source?.WeaponType == WeaponType ? source.Cards : [];
        var initialCards = GameData.Current.Cards.Where(card => card.InitWeaponType == WeaponType.Shorten)
            .Select(card => player.Data.Cards.Find(card.ID)).OfType<PlayerCard>();
        PlayerCard[] added =
        [
            .. sourceCards.Concat(initialCards).Concat(player.Data.Cards.Where(IsCompatible))
                .Distinct().Where(card => !Has(card)).Take(MaxCardsInPreset - Cards.Count),
        ];
        foreach (var card in added)
            Insert(card);
        if (added.Length > 0)
            MarkChanged();
    }

    /// <summary>Fills each empty or wrong slot: with the piece of another preset where that fits, else with the best owned one.</summary>
    internal void FillEquipment(Preset? source)
    {
        foreach (var slot in Enum.GetValues<EquipmentSlotType>().Where(slot => this[slot] is not { } worn || !IsCompatible(worn)))
        {
            var owned = player.EquipmentManager.GetEquipmentsBySlot(slot).Where(IsCompatible);
            if (owned.MaxBy(equipment => (source?.Has(equipment), equipment.GetTotalStats())) is { } found)
                Equip(found);
        }
    }

    /// <summary>Takes out the cards of other weapon types, then those at the end that exceed the deck's size.</summary>
    internal void RemoveExcessCards()
    {
        foreach (var card in Cards.Except(Cards.Where(IsCompatible).Take(MaxCardsInPreset)).Reverse())
            Remove(card);
    }

    /// <summary>Resets the preset to the server's copy.</summary>
    internal void Load()
    {
        Array.Clear(equipments);
        foreach (var element in player.Data.EquipmentPresets.GetValueOrDefault(ID, []))
            if (player.Data.Equipments.Find(element.EquipmentDbId) is { } equipment)
                equipments[(int)equipment.GetSlotType()] = equipment.EquipmentDbId;
        emptyPositions.Clear();
        deck.Clear();
        deck.AddRange(player.Data.CardPresets.GetValueOrDefault(ID, []).Select(element => element.GameDataID).Where(player.Data.Cards.Has));
        IsDirty = false;
    }

    void Insert(PlayerCard card)
    {
        if (emptyPositions.TryPop(out var position))
            deck[position] = card.GameDataID;
        else
            deck.Add(card.GameDataID);
    }

    void Vacate(PlayerCard card)
    {
        var position = deck.IndexOf(card.GameDataID);
        deck[position] = null;
        emptyPositions.Push(position);
    }

    void MarkChanged()
    {
        IsDirty = true;
        Version++;
        player.PresetManager.RaiseUpdated(this);
    }
}
