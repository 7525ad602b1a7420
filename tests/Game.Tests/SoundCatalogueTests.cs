public sealed class SoundCatalogueTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("lirra-").FullName;
    readonly Session session;
    readonly Session.Scope scope;
    readonly World world;

    public SoundCatalogueTests()
    {
        session = new() { DataFolder = folder };
        scope = session.Enter();
        world = new(session);
    }

    public void Dispose()
    {
        world.Dispose();
        session.Dispose();
        scope.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Catalogue_names_every_sound_by_value_and_path()
    {
        var all = SoundIDs.Members!;
        Assert.Equal((450, 450), (all.Count, all.Select(sound => sound.Path).Distinct().Count()));
        Assert.Same(SoundIDs.ConvertToGold, SoundIDs.FromString("ConvertToGole"));
        Assert.Equal("AssetBundles/Sounds/Gameplay/Emotes/Emote_Bow_ref", SoundIDs.FromString("EmoteFunnyAwkwardBow")!.Path);
        Assert.Equal("AssetBundles/Sounds/Gameplay/BattleGetHit/GetHitSoundCondition", SoundIDs.GetHit.Path);
        Assert.Equal((SoundIDsType.RandomSound, SoundCategories.BattleAttackGeneric), (SoundIDs.NegativeSup.Type, SoundIDs.NegativeSup.Category));
        Assert.Equal("SoundIDs.GetHit", SoundIDs.GetHit.ToString());
    }

    [Fact]
    public void Moves_name_sounds_that_there_are() =>
        Assert.All(Move.ReadAll().SelectMany(move => move.Sounds), cue => Assert.NotNull(SoundIDs.FromString(cue.Sound)));

    [Fact]
    public void Every_sound_leads_to_a_recipe_for_everybody_everywhere()
    {
        using var reports = new ThreadReports();
        foreach (var isMale in (bool[])[true, false])
            foreach (var armour in Enum.GetValues<EquipmentMaterial>().Cast<EquipmentMaterial?>().Append(null))
                foreach (var scene in Enum.GetValues<PVPScene>())
                {
                    var sounds = new BattleSoundManager(new() { IsMale = isMale, Armour = armour }) { Scene = scene, WinState = (BattleWinState)((int)scene % 3) };
                    foreach (var sound in SoundIDs.Members!.Where(sound => sound != SoundIDs.None))
                        Assert.NotNull(sounds.GetSound(sound) ?? sounds.GetSound(sound) ?? sounds.GetSound(sound));
                }
        Assert.Empty(reports);
    }

    [Fact]
    public void Screens_change_the_theme_only_for_another_one_and_widgets_are_heard_until_they_stop()
    {
        SoundLibrary.Instance.Open();
        var ended = new List<int>();
        SoundManager.Instance.SoundEnded += ended.Add;
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        MainBGMPlayer.PlayBGM(SoundIDs.StoryModeTheme);
        InterfaceSounds.Play("BarFillingLoop");
        for (var i = 0; i < 30; i++)
            world.RunFrame(.1f);
        Assert.Equal([0], ended);
        Assert.True(MainBGMPlayer.IsPlaying());
        InterfaceSounds.Stop("BarFillingLoop");
        MainBGMPlayer.StopPlayingBGM(false);
        Assert.Equal([0, 2, 1], ended);
        Assert.False(MainBGMPlayer.IsPlaying());
    }
}
