using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>The loadout's screens, played against the real server.</summary>
public sealed class LoadoutTests
{
    static PresetManager Presets => CurrentPlayer.PresetManager;

    [Fact]
    public void Opening_completes_a_broken_preset_and_every_weapon_type_remembers_its_own()
    {
        using var game = new TestGame().Play(Life.Rich, account =>
        {
            account.Data.EquipmentPresets[1] = account.Data.EquipmentPresets[1][..4];
            account.Data.User.PresetValidationFailedDict[1] = true;
        });
        var dialog = game.Press("BattleButton").Press("YesButton").Opened<InventoryDialog>();
        Assert.True(Presets.ActivePreset.IsValid);

        Click<PresetToggle>(game, toggle => toggle.SequenceID == 2);
        Assert.Equal(Presets.GetPreset(1).Equipments, Presets.ActivePreset.Equipments);
        Click<PresetWeaponTypeToggle>(game, tab => tab.WeaponType == WeaponType.GreatWeapon);
        Assert.Equal(WeaponType.GreatWeapon, dialog.WeaponHolder.PlayerEquipment!.GetWeaponType());
        Assert.All(dialog.PresetPanel.CardHolders, holder => Assert.Equal(WeaponType.GreatWeapon, holder.DataCard!.WeaponType));
        Click<PresetWeaponTypeToggle>(game, tab => tab.WeaponType == WeaponType.LongSword);
        Assert.Equal(2, Presets.ActivePreset.ID);

        game.Press("BackButton").Opened<MainMenuDialog>();
        game.Until(() => !game.Backend.IsBusy);
        Assert.All([1, 2], id => Assert.Equal(6, game.GetStored().EquipmentPresets[id].Length));
    }

    [Fact]
    public void A_piece_is_sold_only_unlocked_and_new_marks_last_until_the_browser_closes()
    {
        using var game = new TestGame().Play(Life.Rich);
        var browser = game.Press("InventoryButton").Press("WeaponHolder").Opened<EquipmentDialog>();
        var legendary = CurrentPlayer.Data.Equipments.Single(piece => piece.GameDataID == LoadoutBelongings.Legendary);
        var sold = CurrentPlayer.Data.Equipments.First(piece => piece.IsLocked);
        Assert.Same(Presets.ActivePreset.Weapon, browser.GetEquipmentHolder(_ => true)!.PlayerEquipment);
        var gold = CurrentPlayer.Profile.SoftCurrency;

        Click<EquipmentHolder>(game, holder => holder.PlayerEquipment == sold);
        game.Press("sellButton").Opened<CommonModalDialog>();
        Assert.Equal("equipment-info/sell-not-allowed/message-locked".Get(), game.Read("messageText"));
        game.Press("YesButton").Press("lockButton").Press("sellButton").Press("YesButton").Opened<EquipmentDialog>();

        Assert.Equal(gold + sold.GetEquipmentLevel()!.SellValue, CurrentPlayer.Profile.SoftCurrency);
        Assert.True(legendary.IsNew);
        game.Press("BackButton").Opened<InventoryDialog>();
        game.Until(() => !game.Backend.IsBusy);
        Assert.False(legendary.IsNew || game.GetStored().Equipments.Find(legendary.EquipmentDbId)!.IsNew);
        Assert.Contains(CurrentPlayer.Data.Equipments, piece => piece.IsNew);
    }

    [Fact]
    public void An_overcharge_that_another_screen_has_hidden_still_shows_its_result()
    {
        using var game = new TestGame().Play(Life.Rich);
        var dialog = DialogManager.Show<OverchargeEquipmentDialog>(shown => shown.Init(Presets.ActivePreset.Weapon!));
        Click<EquipmentHolder>(game, holder => holder.GameDataEquipment?.ID == LoadoutBelongings.Twin);
        game.Press("ActionButton").Until(() => game.World.Find<OverchargeEffect>() != null);
        var cover = DialogManager.Show<InventoryDialog>();
        game.Until(() => !dialog.Object.ActiveInHierarchy);
        cover.Close();
        game.Until(() =>
        {
            (game.World.FindButton("perkGainButton") ?? game.World.FindButton("OKButton"))?.Click();
            return dialog.IsClosing;
        });
    }

    [Fact]
    public void A_larger_inventory_is_sold_until_the_last_size()
    {
        using var game = new TestGame().Play(Life.Rich, account => account.Data.User.InventoryLevel = 6);
        GameLocations.Instance.GoToLocation(GameLocation.EquipmentInventory);

        game.Press("buySlotsButton").Press("YesButton").Press("YesButton").Opened<EquipmentDialog>();
        Assert.EndsWith(" / 200", game.Read("amountOfSlotsField"));
        game.Press("buySlotsButton").Opened<CommonModalDialog>();
        Assert.Equal("inventory/max-upgrade-slot/message".Get(), game.Read("messageText"));
    }

    [Fact]
    public void A_refused_enhancement_keeps_the_selection_and_an_accepted_one_grows_the_worn_piece()
    {
        using var game = new TestGame().Play(Life.Rich);
        var (worn, power) = (Presets.ActivePreset.Weapon!, Presets.ActivePreset.Power);
        DialogManager.Show<EnhanceEquipmentDialog>(made => made.Init(worn));
        var dialog = game.Opened<EnhanceEquipmentDialog>();
        var holder = Click<EquipmentHolder>(game, holder => holder.GameDataEquipment?.ID == LoadoutBelongings.Legendary);
        var material = holder.PlayerEquipment!;
        foreach (var id in new[] { "EQ-stag-ls", LoadoutBelongings.Twin })
            Click<EquipmentHolder>(game, other => other.GameDataEquipment?.ID == id);

        game.Ask(new SetEquipmentLockRequest(material.EquipmentDbId, 1));
        game.Press("ActionButton").Opened<CommonModalDialog>();
        game.Ask(new SetEquipmentLockRequest(material.EquipmentDbId, 0));
        Assert.True(holder.IsChosen);
        game.Press("YesButton").Press("ActionButton").WaitFor("OKButton");

        Assert.True(dialog.IsEnhanceFinish && Presets.ActivePreset.Power > power);
        Assert.Same(worn, Presets.ActivePreset.Weapon);
        Assert.DoesNotContain(material, CurrentPlayer.Data.Equipments);
    }

    [Fact]
    public void A_card_takes_the_place_of_the_one_it_replaces_and_closing_the_window_saves_deck_and_lock()
    {
        using var game = new TestGame().Play(Life.Rich);
        var editor = game.Press("InventoryButton").Press("EditDeckButton").WaitFor("sortButton").Opened<CardInventoryDialog>();
        var (first, replaced) = (editor.GetFirstCardInventory()!, Presets.ActivePreset.Cards[2]);
        var card = first.PlayerCard!;

        game.Until(first.Click);
        game.Press("AddCardButton").Opened<CardEquipDialog>();
        Click<CardHolder>(game, holder => holder.PlayerCard == replaced);
        Assert.False(game.Opened<CardInfoDialog>().AddCardButton.Interactable);
        var piece = CurrentPlayer.Data.Equipments.First(piece => !piece.IsLocked);
        CurrentPlayer.EquipmentManager.SetLocked(piece, true);
        GameShutdown.SaveChanges(game.World);

        Assert.Same(card, editor.PresetPanel.CardHolders[2].PlayerCard);
        Assert.Equal(card.GameDataID, game.GetStored().CardPresets[1][2].GameDataID);
        Assert.True(game.GetStored().Equipments.Find(piece.EquipmentDbId)!.IsLocked);
    }

    [Theory]
    [InlineData("Block")]
    [InlineData("LandSpike")]
    public void A_card_s_move_plays_once_with_a_weapon_of_its_type(string move)
    {
        using var game = new TestGame().Play(Life.Rich);
        var card = GameData.Current.Cards.Last(card => card.Move == move);
        var dialog = LirraDialogHelper.ShowCardInfoDialog(card.ID);
        var avatar = dialog.Object.GetInChildren<AvatarRenderer>(includeInactive: true)!.Avatar;

        game.Hasten(() => avatar.Animator?.State.StartsWith(move, StringComparison.Ordinal) == true);
        Assert.Equal(Lirra.Fighters.FighterMotion.GetSetName(card.WeaponType!), avatar.Animator!.Weapon.Name);
        game.Hasten(() => avatar.Animator.State == "Idle");
    }

    static T Click<T>(TestGame game, Func<T, bool> fits) where T : Button
    {
        T? found = null;
        game.Until(() => (found = game.World.FindAll<T>().FirstOrDefault(button => button.IsReachable && fits(button)))?.Click() == true);
        return found!;
    }
}
