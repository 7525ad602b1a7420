using System.Text.RegularExpressions;
using Quenvar.Forge;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Showcase;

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
        Assert.Equal((SoundIDsType.RandomSound, SoundCategories.BattleAttackGeneric),
            (SoundIDs.NegativeSup.Type, SoundIDs.NegativeSup.Category));
        Assert.Equal("SoundIDs.GetHit", SoundIDs.GetHit.ToString());
    }

    [Fact]
    public void Moves_name_sounds_that_there_are() => Assert.All(MoveCues, name => Assert.NotNull(SoundIDs.FromString(name)));

    static IEnumerable<string> MoveCues =>
        Move.ReadAll().SelectMany(move => move.Sounds.Select(cue => cue.Sound).Append(move.Swing)).OfType<string>();

    [Fact]
    public void Every_sound_of_a_weapon_replaces_one_that_is_played_for_a_weapon_that_exists()
    {
        var models = new Armoury(ContentFiles.PathOf("look")).Models.ToArray();
        var weapon = world.Create("Weapon").Add<WeaponSoundConfig>();
        var byCode = new Regex(@"^(Parry|(Over)?GetHit|(Swing(LS|SAS)0|GreatWeaponSwing)\d|EXS_.*_Weapon)");
        var played = SoundIDs.Members!.Where(sound => byCode.IsMatch(sound.Value) || MoveCues.Contains(sound.Value)).ToArray();
        var heard = models.Append(null).SelectMany(model =>
        {
            weapon.Init(model, isBoss: model == null);
            return played.Select(weapon.TryGetOverrideSoundID).ToArray();
        }).ToHashSet();
        var own = SoundIDs.Members!.Where(sound => sound.Path.Contains("/Custom/") && !sound.Value.Contains("Idle"));
        Assert.DoesNotContain(own, sound => !heard.Contains(sound));
    }

    [Fact]
    public void A_set_is_walked_in_sequence_by_each_manager_or_drawn_without_repeats()
    {
        var (first, second) = (new BattleSoundManager(), new BattleSoundManager());
        var sequence = Draw(first, "VoiceAttackVeryLong", 3);
        Assert.NotSame(sequence[0], sequence[1]);
        Assert.Same(sequence[0], sequence[2]);
        Assert.Same(sequence[0], Draw(second, "VoiceAttackVeryLong", 1)[0]);

        var drawn = Draw(first, "VoiceAttackMedium", 200);
        Assert.Equal(3, drawn.Distinct().Count());
        Assert.DoesNotContain(drawn.Zip(drawn.Skip(1)), pair => pair.First == pair.Second);

        static SoundReference[] Draw(BattleSoundManager sounds, string name, int count) =>
            [.. Enumerable.Range(0, count).Select(_ => sounds.GetSound(SoundIDs.FromString(name)!)!)];
    }

    [Fact]
    public void An_interruption_stops_only_the_sounds_marked_for_it()
    {
        SoundLibrary.Instance.Open();
        var ended = new List<int>();
        SoundManager.Instance.SoundEnded += ended.Add;
        var player = world.Create("Fighter").Add<AnimationSoundPlayer>();
        player.PlayAnimationSound(SoundIDs.Healing);
        player.PlayAnimationSound(SoundIDs.PositiveSup, stopOnInterrupted: true);
        player.ForceInterrupt();
        player.ForceInterrupt();
        Assert.Equal([1], ended);
    }

    [Fact]
    public void The_battle_music_gives_way_to_overtime_and_comes_back_with_the_end_of_the_round()
    {
        SoundLibrary.Instance.Open();
        var ended = new List<int>();
        SoundManager.Instance.SoundEnded += ended.Add;
        var sounds = new BattleSoundManager();
        sounds.PlayMusic();
        sounds.OnRoundEnded();
        Assert.Empty(ended);
        sounds.OnOvertimeStarted();
        RunFrames();
        Assert.Equal([0], ended);
        sounds.OnRoundEnded();
        RunFrames();
        Assert.Equal([0, 1], ended);
        Assert.Equal(SoundTypeID.Music, SoundManager.Instance.GetSoundTypeIDByPlayID(2));
        // A finale may lower the music that is already fading out.
        sounds.StopPlayingMusic();
        sounds.FadeMusicVolume();
        RunFrames();
        Assert.Equal([0, 1, 2], ended);
    }

    [Fact]
    public void A_blow_sounds_as_hard_as_it_lands()
    {
        GalleryPlayer.SignIn();
        var sounds = new BattleSoundManager();
        var (expected, heard) = (new List<SoundClip>(), new List<SoundClip>());
        var match = new SparringMatch(new()
        {
            Data = GameData.Current, Moves = Move.ReadAll(),
            Master = SparringMatch.CreateFighter(GameData.Current, WeaponType.LongSword),
            Slave = SparringMatch.CreateFighter(GameData.Current, WeaponType.GreatWeapon),
        }, seed: 3);
        foreach (var player in (PlayerController[])[match.Gameplay.Master, match.Gameplay.Slave])
            player.PlayerBattleState.GotHit += hit =>
            {
                if (player.BattleController.IsDead || hit.HitAttackType != HitAttackType.Weapon
                    || hit.BlockResult == BlockResultType.Blocked)
                    return;
                var clip = player.PlayerBattleState.GetHitState.IsDefenseBreaking ? "guard-break"
                    : hit.GetHitType == CardGetHitType.Light ? "hit-cloth-light"
                    : hit.GetHitType == CardGetHitType.Medium ? "hit-cloth-medium" : "hit-cloth-heavy";
                expected.Add(SoundLibrary.Instance.GetClip(clip));
                heard.Add(sounds.GetSound(SoundIDs.GetHit, new() { Controller = player })!.Clip!);
            };
        match.Run();
        Assert.Equal(expected, heard);
        Assert.Equal(4, heard.Distinct().Count());
    }

    [Fact]
    public void Every_sound_leads_to_a_recipe_for_everybody_everywhere()
    {
        using var reports = new ThreadReports();
        foreach (var isMale in (bool[])[true, false])
            foreach (var armour in Enum.GetValues<EquipmentMaterial>().Cast<EquipmentMaterial?>().Append(null))
                foreach (var (number, arena) in ArenaRecord.ReadAll(ContentFiles.PathOf("look")).Index())
                {
                    var sounds = new BattleSoundManager(new() { IsMale = isMale, Armour = armour })
                    {
                        Place = arena.Sound, WinState = (BattleWinState)(number % 3),
                    };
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
        RunFrames();
        Assert.Equal([0], ended);
        Assert.True(MainBGMPlayer.IsPlaying());
        InterfaceSounds.Stop("BarFillingLoop");
        MainBGMPlayer.StopPlayingBGM(false);
        Assert.Equal([0, 2, 1], ended);
        Assert.False(MainBGMPlayer.IsPlaying());
    }

    [Fact]
    public void The_fanfare_of_an_outcome_continues_on_the_next_screen()
    {
        SoundLibrary.Instance.Open();
        var ended = new List<int>();
        SoundManager.Instance.SoundEnded += ended.Add;
        InterfaceSounds.Play("BattleResultVictory");
        InterfaceSounds.Play("BattleResultVictory");
        Assert.NotNull(SoundManager.Instance.GetSoundTypeIDByPlayID(0));
        Assert.Null(SoundManager.Instance.GetSoundTypeIDByPlayID(1));
        InterfaceSounds.Stop("BattleResultVictory");
        RunFrames();
        Assert.Equal([0], ended);
    }

    void RunFrames()
    {
        for (var i = 0; i < 30; i++)
            world.RunFrame(.1f);
    }
}
