using Quenvar.Lirra.Match;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class AppearanceScreenTests
{
    static BaseDialog? Top => DialogManager.Instance.GetTopDialog();

    [Fact]
    public void A_new_player_creates_his_character_past_a_bad_name_and_a_refusal()
    {
        using var game = new TestGame().Play(skipsCreation: false);
        game.Press("agreeButton").Press("startGameButton").WaitFor("femaleButton");
        var dialog = (CharacterSelectionDialog)Top!;
        dialog.OnBackButton();
        game.Press("maleButton").Press("actionButton").Press("longSwordToggle").Press("backButton");
        Assert.Equal(DisplayState.SelectedGender, dialog.CurrentState);
        game.Press("femaleButton").Press("actionButton");
        Assert.DoesNotContain(dialog.Object.GetAllInChildren<PresetWeaponTypeToggle>(), toggle => toggle.IsOn);
        game.Press("greatWeaponToggle").Press("actionButton");

        var field = game.World.Find<TextField>()!;
        field.Text = "Shithead";
        game.Press("actionButton").Press("YesButton").Until(() => dialog.AcceptsClicks && game.World.Input.Focused == field);
        Assert.Equal("", field.Text);

        var hair = CurrentPlayer.Profile.HairColor;
        (field.Text, CurrentPlayer.Profile.HairColor) = ("Åsa Pike ", "unknown");
        game.Press("actionButton").Press("YesButton");
        CurrentPlayer.Profile.HairColor = hair;
        game.Press("actionButton").WaitFor("avatarTrigger");

        game.Until(() => game.GetStored().User.ActivePreset == CurrentPlayer.PresetManager.ActivePreset.ID);
        var user = game.GetStored().User;
        Assert.Equal(("Åsa Pike", Gender.Female, WeaponType.GreatWeapon),
            (user.Name, user.Gender, PresetRules.GetWeaponType(user.ActivePreset)));

        GameRestart.RestartGame();
        game.Until(() => !CurrentPlayer.Exists);
        game.WaitFor("avatarTrigger");
        Assert.Equal(WeaponType.GreatWeapon, CurrentPlayer.PresetManager.ActivePreset.WeaponType);
    }

    [Fact]
    public void Skin_edits_are_discarded_exactly_or_kept_and_the_active_preset_stays()
    {
        using var game = new TestGame().Play(Life.Rich, account => account.Data.SkinPresets["Long Sword"] = ["SK-cup-feet", "SK-road-ls"]);
        var (swords, axes) = (Skins(WeaponType.LongSword), Skins(WeaponType.GreatWeapon));
        var dialog = EquipmentSkinDialog.Show();
        Choose(game.Press("fullBodySkinTabToggle"), "FB-statue");
        Assert.Equal([.. GameData.Current.GetGameDataFullBodySkinSetByID("FB-statue")!.ArmorSkins, "SK-road-ls"], swords.SkinIDs);

        dialog.Object.GetInChildren<PresetWeaponTypeTogglesPanel>()!.GetWeaponTypeToggle(WeaponType.GreatWeapon)!.Click();
        game.Press("NoButton").Until(() => swords.FullBodySkinSet == null);
        Assert.Equal(["SK-cup-feet", "SK-road-ls"], swords.SkinIDs);

        Choose(game.Press("weaponTab"), "SK-ember-gw");
        game.World.Input.Tap(Key.Escape);
        game.Press("YesButton").Until(() => !dialog.IsAlive && game.GetStored().SkinPresets["Great Weapon"] is ["SK-ember-gw"]);
        Assert.Equal(["SK-ember-gw"], axes.SkinIDs);
        Assert.Equal(WeaponType.LongSword, CurrentPlayer.PresetManager.ActivePreset.WeaponType);
        Assert.Equal(["SK-ember-ls"],
            CurrentPlayer.Data.Cosmetics.OfType<BasePlayerSkin>().Where(skin => skin.IsNew).Select(skin => skin.CosmeticID));

        static EquipmentSkinPreset Skins(WeaponType weapon) => CurrentPlayer.EquipmentSkinManager.GetPreset(weapon);
    }

    [Fact]
    public void An_outfit_kept_on_the_way_home_is_what_an_opponent_sees()
    {
        using var game = new TestGame().Play(Life.Rich, account => account.Data.SkinPresets["Long Sword"] = ["SK-ember-ls"]);
        var (id, before) = (CurrentPlayer.Profile.PlayerId, CurrentPlayer.Player.GetActiveLook());
        game.Press("InventoryButton").Opened<InventoryDialog>();
        Choose(game.Press("SkinButton").Press("fullBodySkinTabToggle"), "FB-statue");
        game.Press("HomeButton").Press("YesButton").Opened<MainMenuDialog>();
        game.Until(() => game.GetStored().FullBodySkinPresets["Long Sword"] == "FB-statue");

        var seen = game.Server.Run(documents => Lirra.Server.MatchMaker.Describe(documents.Find<Lirra.Server.Account>(id)!)).GetLook();
        Assert.NotEqual(before.Helmet, seen.Helmet);
        Assert.Equal(CurrentPlayer.Player.GetActiveLook(), seen);
    }

    [Fact]
    public void New_marks_stay_while_their_tab_is_open_and_an_emoticon_is_either_in_a_slot_or_in_the_grid()
    {
        using var game = new TestGame().Play(Life.Rich);
        var (data, dialog) = (CurrentPlayer.Data, CosmeticDialog.Show());
        game.Until(() => !game.GetStored().Emotes.Find("EM-clap")!.IsNew);
        Assert.True(data.Emotes.Find("EM-clap")!.IsNew);
        game.Press("emoticonTab");
        Assert.False(data.Emotes.Find("EM-clap")!.IsNew);

        var displaced = data.Emoticons.Single(emoticon => emoticon.SlotID == 2);
        Choose(game, "EI-crown");
        game.Until(() => Top is EmoticonSelectSlotPanel { IsOpened: true });
        Top!.Object.GetAllInChildren<EmoticonSlotItem>().ElementAt(2).EmoticonItemHolder.Click();
        game.Until(() => dialog.AcceptsClicks && game.GetStored().Emoticons.Find("EI-crown")!.SlotID == 2);
        AssertEachShowsOnce();
        Assert.Null(displaced.SlotID);

        Choose(game, "EI-crown");
        game.Until(() => !data.Emoticons.Find("EI-crown")!.IsActive);
        AssertEachShowsOnce();

        void AssertEachShowsOnce()
        {
            game.World.RunFrame(.02f);
            Assert.Equal(data.Emoticons.Select(emoticon => emoticon.CosmeticID).Order(),
                dialog.Object.GetAllInChildren<EmoticonItemHolder>().Select(cell => cell.Owned!.CosmeticID).Order());
        }
    }

    [Fact]
    public void An_emote_preview_keeps_the_hands_empty_and_its_purchase_shows_in_the_open_cosmetics()
    {
        using var game = new TestGame().Play(Life.Rich);
        var cosmetics = CosmeticDialog.Show();
        game.Until(() => cosmetics.IsOpened);
        var emote = GameData.Current.Emotes[^1];
        var dialog = DialogManager.Show<EmotePreviewDialog>(preview => preview.ShopInit(emote));
        var avatar = dialog.Object.GetInChildren<EmotePreviewRenderer>(includeInactive: true)!.Avatar;
        game.Until(() => avatar.Animator?.State == emote.AnimationStateName);
        Assert.Null(game.World.FindButton("replayButton"));
        Assert.False(MainBGMPlayer.IsPlaying());
        game.WaitFor("replayButton");
        Assert.DoesNotContain(avatar.Fighter!.Model.Parts, part => part.Mesh == avatar.Fighter.Figure.Figure.Weapon);

        game.Press("buyButton").Press("YesButton").Press("closeButton").Opened<EmotePreviewDialog>();
        Assert.True(CurrentPlayer.Data.Emotes.Has(emote.ID));
        Assert.Null(game.World.FindButton("buyButton"));

        game.World.Input.Tap(Key.Escape);
        game.Until(() => cosmetics.Object.GetAllInChildren<EmoteIconUI>().Any(cell => cell.Owned?.CosmeticID == emote.ID), 10);
    }

    /// <summary>Clicks the cell of an item and then the button of its quick menu.</summary>
    static void Choose(TestGame game, string id)
    {
        game.Until(() => game.World.FindAll<BaseCosmeticItemHolder>().Any(cell => cell.Owned?.CosmeticID == id && cell.Click()));
        game.Until(() => game.World.Find<QuickMenuPopup>()?.Object.GetInChildren<Button>()?.Click() == true);
    }
}
