/*
 * Puts widgets on show with sample states, so that their looks can be checked side by side. The
 * base class signs a player in and then hands the game data to Fill, where a derived gallery
 * builds its layouts under its own object. The card, equipment and skin galleries choose a state
 * by loop index, so a change to a loop bound or an index test moves the states to other cells.
 * They read the game data by position too, which sets a least length for its lists.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>Shows a layout by itself, to a made-up player who knows the whole game.</summary>
public abstract class WidgetGallery : DialogGallery
{
    /// <summary>
    /// Signing in comes first, because overrides of Fill read CurrentPlayer as well as the data
    /// they are given.
    /// </summary>
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        Fill(GameData.Current);
    }

    protected abstract void Fill(GameData data);
}

/// <summary>The bar above every screen; the currencies change now and then.</summary>
[GalleryEntry("top-bar")]
sealed class TopBarGallery : WidgetGallery
{
    /// <summary>
    /// Clock time at which the next change is due.
    /// </summary>
    double next = 2;

    protected override void Fill(GameData data)
    {
        var bar = World.Layouts.Build<TopBar>(Object);
        bar.Title = "Loadout";
    }

    protected override void OnFrame()
    {
        if (Clock.UnscaledTime < next)
            return;
        // Adding to the due time, not to the current time, keeps a steady two-second beat. If the
        // clock already stands at 7 on the first frame, three frames in a row make a change, until
        // the due time is 8.
        next += 2;
        CurrentPlayer.Profile.SoftCurrency += Random.Shared.Next(-900, 1200);
        CurrentPlayer.Profile.ExtraEnergy = Random.Shared.Next(10);
        // Raised after both values are set, so a handler sees the new pair together.
        CurrentPlayer.Data.RaiseUserDataChanged();
    }
}

/// <summary>Cards in all their states.</summary>
[GalleryEntry("card-holder")]
sealed class CardHolderGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var grid = Object.Create("Grid").Add<Grid>();
        (grid.Cell, grid.Spacing, grid.Padding, grid.Align) = (new(200, 280), 32, new(64, 64), new(0.5f, 1));
        var states = Enum.GetValues<CardHolderStates>();
        // The highest index, 13, reads card 39 and the fifth state, so the data needs at least 40
        // cards and the enum at least five values.
        for (var i = 0; i < 14; i++)
        {
            var holder = World.Layouts.Build<CardHolder>(grid.Object);
            var card = data.Cards[i * 3];
            var state = i < 9 ? CardHolderStates.Normal : states[i - 9];
            if (state == CardHolderStates.Empty)
                holder.SetEmpty();
            else
            {
                // Levels run from 1 to 5 and repeat, except that index 8 gets the highest level in
                // the data. Index 7, for example, shows card 21 at level 3 with an amount of 21.
                var level = i == 8 ? (int)data.CardsLevels.Max(row => row.Level) : i % 5 + 1;
                // The last two cells pass null for the owned card.
                holder.SetCard(card, i < 12 ? new(card.ID, level) { Amount = i * 3 } : null, state);
            }
            // The pattern always matches; it only names the result. First throws if the player
            // owns no new card.
            if (i == 2 && CurrentPlayer.Data.Cards.First(owned => owned.IsNew) is var fresh)
                holder.SetCard(fresh.GetGameData(), fresh);
            holder.IsChosen = i == 4;
            // The holder is declared inside the loop, so each handler toggles its own cell.
            holder.Clicked += () => holder.IsChosen = !holder.IsChosen;
            holder.TriggerFadeInAnimation();
        }
    }
}

/// <summary>The card of every move.</summary>
[GalleryEntry("cards")]
sealed class CardsGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var grid = Object.Create("Grid").Add<Grid>();
        (grid.Cell, grid.Spacing, grid.Padding) = (new(114, 160), 10, new(20, 16));
        foreach (var card in data.Cards)
        {
            var holder = World.Layouts.Build<CardHolder>(grid.Object);
            holder.ShowsDetails = false;
            holder.SetCard(card);
        }
    }
}

/// <summary>Equipment in all its states.</summary>
[GalleryEntry("equipment-holder")]
sealed class EquipmentHolderGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var grid = Object.Create("Grid").Add<Grid>();
        (grid.Cell, grid.Spacing, grid.RowSpacing, grid.Padding, grid.Align) = (new(140, 140), 32, 60, new(64, 64), new(0.5f, 1));
        // Weapons come before armors, and indexes up to 70 are read below, so both lists together
        // need at least 71 pieces.
        GameDataEquipment[] pieces = [.. data.EquipmentWeapons, .. data.EquipmentArmors];
        for (var i = 0; i < 40; i++)
        {
            var holder = World.Layouts.Build<EquipmentHolder>(grid.Object);
            if (i == 39)
                holder.SetEmpty();
            else if (i == 3)
                holder.SetPlayerEquipment(CurrentPlayer.PresetManager.ActivePreset.Weapon!);
            else if (i > 35)
                holder.SetDataEquipment(pieces[i]);
            else
                holder.SetPlayerEquipment(new()
                {
                    GameDataID = pieces[i * 2].ID, Level = i == 35 ? data.GameConfig.MaxEquipmentLevel : i + 1, Stats = 180 + 20 * i,
                    IsNew = i == 1, OverchargeLevel = i % 7 == 2 ? 2 : 0, IsLocked = i == 4,
                    XP = data.GetEquipmentLevelByLevelAndRarity(pieces[i * 2].Rarity, i + 1, true)!.XPRequired + 40 * i,
                });
            // True for the last three of every nine cells: 6 to 8, 15 to 17 and so on.
            holder.ShowsXP = i % 9 > 5;
            (holder.IsShowEquippedIcon, holder.IsShowComparisonLabel) = (true, i is > 2 and < 8);
            holder.IsChosen = i == 12;
            holder.SetDim(i == 10);
            holder.SetGrayOut(i == 11);
            holder.Clicked += () => holder.IsChosen = !holder.IsChosen;
        }
    }
}

/// <summary>Stats with a higher, a lower, no and an equal value to compare.</summary>
[GalleryEntry("stat-holder")]
sealed class StatHolderGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var column = Object.Create("Column").Add<Column>();
        (column.Spacing, column.Align) = (16, new(0.5f));
        foreach (var (type, value, other) in new (EquipmentStatType, int, int?)[]
            {
                (EquipmentStatType.Atk, 612, 671), (EquipmentStatType.Def, 438, 402), (EquipmentStatType.Health, 4820, null),
                (EquipmentStatType.Power, 1950, 1950),
            })
        {
            var line = World.Layouts.Build<EquipmentStatHolder>(column.Object);
            line.StatType = type;
            line.SetStatValue(value);
            // A null leaves the comparison unset, as for Health; 671, 402 and 1950 give the
            // higher, lower and equal cases.
            if (other != null)
                line.SetComparisonStatValue(other.Value);
        }
    }
}

/// <summary>Switches, fields, bars, gestures and whatever else is small.</summary>
[GalleryEntry("widgets")]
sealed class SmallWidgetsGallery : WidgetGallery
{
    protected override void Fill(GameData data) => World.Layouts.Build<WidgetsPage>(Object);
}

/// <summary>Outfits for the whole body: worn, new, and only offered.</summary>
[GalleryEntry("skin-holder")]
sealed class SkinHolderGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var grid = Object.Create("Grid").Add<Grid>();
        (grid.Cell, grid.Spacing, grid.Padding, grid.Align) = (new(230, 368), 32, new(64, 64), new(0.5f, 0.5f));
        grid.Columns = 4;
        // Two cells per set, the owned one before the offered one, so a row of four holds two
        // sets. Index 3 is the offered cell of the second set.
        for (var i = 0; i < 2 * data.EquipmentFullBodySkinSets.Length; i++)
        {
            var set = data.EquipmentFullBodySkinSets[i / 2];
            var holder = World.Layouts.Build<FullBodySkinHolder>(grid.Object);
            if (i % 2 == 0)
                holder.Init(new PlayerFullBodySkinSet { CosmeticID = set.ID, IsNew = i == 0 });
            else
                holder.Init(set);
            holder.SetEquippedIcon(i == 2);
            holder.SetSelected(i == 3);
        }
    }
}
