using Quenvar.Social;

namespace Quenvar.Tests;

public sealed class PlayerTests
{
    [Fact]
    public void A_new_player_can_fight_with_every_weapon()
    {
        using var game = new TestGame().SignIn();
        Assert.True(GameAuthentication.Instance.PlayerService.IsNewPlayer);
        foreach (var weapon in WeaponType.Members!)
        {
            var preset = CurrentPlayer.PresetManager.GetPresets(weapon).First();
            Assert.Equal((true, Preset.MaxCardsInPreset), (preset.IsValid, preset.Cards.Count));
            CurrentPlayer.PresetManager.ChangePresetByWeaponType(weapon);
            Assert.Equal(preset, CurrentPlayer.PresetManager.ActivePreset);
            Assert.True(CurrentPlayer.PresetManager.IsBattlePresetValid());
        }
    }

    [Fact]
    public void A_player_whose_file_is_lost_comes_back_by_his_social_account()
    {
        using var game = new TestGame();
        PlatformManager.Instance.Default.Login(_ => { });
        var player = game.SignIn().Backend.PlayerID;

        File.Delete(Path.Combine(game.Folder, "LocalGameData", "PlayerData"));
        Restart();
        Assert.Equal(player, CurrentPlayer.Profile.PlayerId);

        // From then on the machine signs in without the platform's account.
        PlatformManager.Instance.Default.Logout();
        Restart();
        Assert.Equal(player, CurrentPlayer.Profile.PlayerId);

        void Restart()
        {
            PlayerManager.Instance.Clear();
            GameAuthentication.Instance.Clear();
            game.Backend.PlayerID = null;
            game.Authenticate();
        }
    }

    [Fact]
    public void Those_who_play_with_a_social_account_find_each_other()
    {
        using var host = new TestGame();
        var names = new string[2];
        for (var i = 0; i < 2; i++)
        {
            using var game = new TestGame(host.Server);
            var social = PlatformManager.Instance.Default;
            social.Login(_ => { });
            game.SignIn();
            game.Until(() => social.Friends.Count > i && !social.Friends.Any(friend => friend.Name == ""));
            Assert.True(game.Ask(new ChangeAppearanceRequest(names[i] = $"Friend{i}", Gender.Male, CurrentPlayer.Profile.FacePreset,
                CurrentPlayer.Profile.HairColor, CurrentPlayer.Profile.SkinColor, CurrentPlayer.Profile.EyeColor)).IsSuccess);
            Assert.Equal(names[..i], social.Friends.Select(friend => friend.Name).Intersect(names));
        }
    }

    [Fact]
    public void A_player_looks_to_others_as_to_himself()
    {
        using var game = new TestGame().SignIn();
        var (player, power) = (CurrentPlayer.Profile.PlayerId, CurrentPlayer.PresetManager.ActivePreset.Power);
        using var guest = new TestGame(game.Server).SignIn();
        var seen = new Player(guest.Ask(new GetProfileStatsRequest { PlayerID = player }).ModelData.ToPlayerData());
        Assert.Equal((player, true, power),
            (seen.Profile.PlayerId, seen.PresetManager.ActivePreset.IsValid, seen.PresetManager.ActivePreset.Power));
        Assert.Equal(ErrorCode.NotFound, guest.Ask(new GetProfileStatsRequest { PlayerID = "nobody" }).StatusCode);
    }

    [Fact]
    public void Presets_keep_what_is_changed_while_they_are_saved()
    {
        using var game = new TestGame().SignIn();
        var presets = CurrentPlayer.PresetManager;
        var preset = presets.GetPreset(1);
        var (first, second) = (preset.Cards[0], preset.Cards[1]);

        preset.Remove(first);
        presets.Save(preset);
        preset.Remove(second);
        game.Until(() => CurrentPlayer.Data.CardPresets[1].Length == 7);
        Assert.Equal((6, true), (preset.Cards.Count, preset.IsDirty));

        // A card takes the place that was emptied last.
        preset.Add(first);
        preset.Add(second);
        presets.SaveDirtyPresets();
        game.Until(() => !preset.IsDirty);
        Assert.Equal([second.GameDataID, first.GameDataID], CurrentPlayer.Data.CardPresets[1].Take(2).Select(card => card.GameDataID));
    }

    [Fact]
    public void A_clan_that_declined_is_forgotten_once_the_player_knows()
    {
        using var game = new TestGame().SignIn();
        var requests = CurrentPlayer.Data.ClanJoinRequests;
        requests.Add(new() { ClanID = "no", RequestStatus = JoinRequestStatus.Declined });
        requests.Add(new() { ClanID = "open" });
        CurrentPlayer.Send(new MarkDeclinedSeenRequest(["no", "open"]));
        game.Until(() => requests.Count < 2);
        Assert.Equal(["open"], requests.Select(request => request.ClanID));
    }

    [Fact]
    public void What_a_player_shows_follows_the_server()
    {
        using var game = new TestGame().SignIn();
        var data = CurrentPlayer.Data;
        var (first, second) = (data.Emoticons[0], data.Emoticons[1]);
        Assert.True(Ask(new ActivateCosmeticRequest(second.CosmeticID, first.SlotID)).IsSuccess);
        Assert.Equal((null, 0), (first.SlotID, second.SlotID));
        Assert.False(Ask(new DeactivateCosmeticRequest(data.IntroBanners[0].CosmeticID)).IsSuccess);
        Assert.True(data.IntroBanners[0].IsActive);

        var skins = CurrentPlayer.EquipmentSkinManager.GetCurrentPreset();
        var helmet = CurrentPlayer.EquipmentSkinManager.GetSkinsBySlot(EquipmentSlotType.Helmet).First();
        skins.ActivateSkin(helmet);
        var isSaved = false;
        CurrentPlayer.EquipmentSkinManager.Save(skins, response => isSaved = response.IsSuccess);
        game.Until(() => isSaved);
        Assert.Equal(helmet.CosmeticID, skins.GetSkinBySlot(EquipmentSlotType.Helmet)!.ID);
        Assert.Equal([helmet.CosmeticID], data.SkinPresets[skins.PresetType.Value]);

        Response<NoData> Ask(GameRequest<NoData> request)
        {
            Response<NoData>? answer = null;
            CurrentPlayer.Send(request, response => answer = response);
            game.Until(() => answer != null);
            return answer!;
        }
    }
}
