using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Sound;

/// <summary>Who makes a sound. Without a controller he stands in a menu.</summary>
public sealed record SoundingFighter
{
    public PlayerController? Controller { get; init; }
    public bool IsMale { get; init; } = true;

    /// <summary>Of what he wears around the waist; without it he goes in cloth.</summary>
    public EquipmentMaterial? Armour { get; init; }
    public WeaponType Weapon { get; init; } = WeaponType.LongSword;

    public bool IsOpponent => Controller is { IsMyController: false };

    /// <summary>A look that was not made from equipment records sounds as its armour looks.</summary>
    public static SoundingFighter Of(Forge.Look look) => new()
    {
        IsMale = look.Body != "female",
        Weapon = WeaponType.FromShortenString(look.Weapon?.Model.Split('-')[^1] ?? "") ?? WeaponType.LongSword,
        Armour = Enum.TryParse<EquipmentMaterial>(look.ArmorMaterial, out var material) ? material : look.Waist.Set switch
        {
            "plate" => EquipmentMaterial.Metal,
            "lacquer" => EquipmentMaterial.Bone,
            "hunter" => EquipmentMaterial.Leather,
            _ => null,
        },
    };
}

/// <summary>Chooses the sounds of a fight by who makes them and where, and plays its music.</summary>
/// <param name="player">Whoever sounds where no fighter is named.</param>
public sealed class BattleSoundManager(SoundingFighter? player = null)
{
    const float FierceIn = 0.8f, FierceOut = 3, Peace = 6;

    /// <summary>The opponent's voice is lower, so that two fighters of one gender are told apart.</summary>
    const float OpponentPitch = .88f;

    readonly Dictionary<(SoundIDs, bool IsOpponent), int> playedSoundIndexDict = [];
    int playingMusicID = SoundManager.NoPlay, playingAmbienceID = SoundManager.NoPlay, playingPreExecutionID = SoundManager.NoPlay;
    int hitsUntilShout;
    double lastBlow;
    bool isOvertime;
    Routine? fury;

    public PVPScene? Scene { get; set; }

    /// <summary>How the fight ended for the player.</summary>
    public BattleWinState? WinState { get; set; }

    static SoundManager Sounds => SoundManager.Instance;
    static SoundLibrary Library => SoundLibrary.Instance;

    /// <summary>The sound that a catalogue entry means for this fighter; none when he makes none.</summary>
    public SoundReference? GetSound(SoundIDs soundID, SoundingFighter? fighter = null)
    {
        if (!Check.That(soundID.Type != SoundIDsType.None, $"[SFX] Get non-support SoundIDsType should not happen: {soundID.Type}"))
            return null;
        if (Is(soundID, SoundIDs.GetHit) || Is(soundID, SoundIDs.OverGetHit))
        {
            // Who burns to death was not struck.
            if (fighter?.Controller?.BattleController.KillingSource is BattleTransactionSource.Overtime or BattleTransactionSource.StatusEffect)
                return null;
            if (Is(soundID, SoundIDs.OverGetHit) && !IsTimeToShout())
                return null;
        }
        var isOpponent = fighter is { IsOpponent: true };
        var sound = Library.Get(soundID, Fill(soundID.Clips[Choose(soundID, isOpponent)], fighter));
        return isOpponent && soundID.Clip.Contains("{gender}") ? sound with { Pitch = sound.Pitch * OpponentPitch } : sound;
    }

    /// <summary>What is heard over a sound; a kick or a shield brings nothing of the weapon.</summary>
    public SoundClip? GetOver(SoundIDs soundID, SoundingFighter fighter)
    {
        if (Is(soundID, SoundIDs.GetHit)
            && fighter.Controller?.Other.BattleController.AttackHitInfo is { HitAttackType: not HitAttackType.Weapon })
            return null;
        return Fill(soundID.Over ?? "", fighter) is { Length: > 0 } over ? Library.GetClip(over) : null;
    }

    static bool Is(SoundIDs soundID, SoundIDs common) => soundID == common || soundID.Replaces.Contains(common.Value);

    /// <summary>The index of the next clip of a sound. Each of the two fighters has a sequence of his own.</summary>
    int Choose(SoundIDs soundID, bool isOpponent)
    {
        var (count, last) = (soundID.Clips.Length, playedSoundIndexDict.GetValueOrDefault((soundID, isOpponent), -1));
        var drawn = Random.Shared.Next(count);
        return playedSoundIndexDict[(soundID, isOpponent)] = soundID.Selection switch
        {
            MemberSelectionTypes.Random => drawn,
            MemberSelectionTypes.RandomExcludePrevious when drawn != last => drawn,
            _ => (last + 1) % count,
        };
    }

    /// <summary>Pain is heard on every second or third hit: more would wear the ear out.</summary>
    bool IsTimeToShout()
    {
        if (--hitsUntilShout > 0)
            return false;
        hitsUntilShout = Random.Shared.Next(2, 4);
        return true;
    }

    /// <summary>The recipe of a sound, with its gaps filled.</summary>
    string Fill(string clip, SoundingFighter? fighter)
    {
        fighter ??= player ?? new();
        var place = Scene is { } scene ? SoundSettings.Current.Places.GetValueOrDefault(scene) : null;
        return clip.Replace("{hit}", GetHitClip(fighter))
            .Replace("{armour}", fighter.Armour switch
            {
                EquipmentMaterial.Metal => "plate",
                EquipmentMaterial.Leather => "leather",
                EquipmentMaterial.Bone or EquipmentMaterial.Tech => "mail",
                _ => "cloth",
            })
            .Replace("{gender}", fighter.IsMale ? "m" : "f")
            .Replace("{weapon}", GetName(fighter.Weapon))
            .Replace("{bite}", GetBiteClip(fighter))
            .Replace("{ground}", place?.Ground ?? "stone")
            .Replace("{around}", place?.Around ?? "wind")
            .Replace("{battle}", place?.Music ?? "battle")
            .Replace("{outcome}", WinState switch { BattleWinState.Win => "music:victory", BattleWinState.Lose => "music:defeat", _ => "draw" });
    }

    /// <summary>First what happened to the blow, then what struck, then how hard.</summary>
    static string GetHitClip(SoundingFighter fighter)
    {
        if (fighter.Controller is not { } struck || struck.Other.BattleController.AttackHitInfo is not { } hit)
            return "hit-{armour}-medium";
        if (hit.BlockResult == BlockResultType.Blocked)
            return struck.PlayerBattleData.Weapon is var weapon && weapon == WeaponType.SwordAndShield ? "block-shield"
                : weapon == WeaponType.GreatWeapon ? "block-haft" : "block-blade";
        return (hit.HitAttackType, struck.AnimationController.CurrentStateParams.Strength) switch
        {
            (HitAttackType.Shield, _) => "hit-shield",
            (HitAttackType.Kick, _) => "hit-kick",
            (_, HitStrength.BlockBreak) => "guard-break",
            (_, HitStrength.Light) => "hit-{armour}-light",
            (_, HitStrength.Heavy or HitStrength.Knockdown or HitStrength.Knockback or HitStrength.KnockdownDead) => "hit-{armour}-heavy",
            _ => "hit-{armour}-medium",
        };
    }

    /// <summary>The weapon's part of a blow that lands: one hears an axe, whatever armour it meets.</summary>
    static string GetBiteClip(SoundingFighter fighter) => fighter.Controller?.Other is not { } striker ? ""
        : striker.BattleController.AttackHitInfo is { BlockResult: BlockResultType.Blocked } ? ""
        : $"bite-{GetName(striker.PlayerBattleData.Weapon)}";

    static string GetName(WeaponType weapon) => weapon == WeaponType.GreatWeapon ? "great" : weapon == WeaponType.SwordAndShield ? "short" : "sword";

    /// <summary>While the fight loads: no blow waits for its sound.</summary>
    public void PreloadSounds() => Library.Preload(Fill(SoundIDs.SceneMusic.Clip, null));

    public void PlayMusic() => PlayMusic(SoundIDs.SceneMusic);
    public void PlayBossFightMusic() => PlayMusic(SoundIDs.BossFightBattleScene);
    public void PlayAmbience() => playingAmbienceID = Play(SoundIDs.Ambience, true);

    public void OnOvertimeStarted()
    {
        Sounds.Stop(SoundTypeID.Music);
        PlayMusic(SoundIDs.Overtime, false);
        isOvertime = true;
    }

    /// <summary>After an overtime the battle music starts again.</summary>
    public void OnRoundEnded()
    {
        if (!isOvertime)
            return;
        isOvertime = false;
        Sounds.Stop(SoundTypeID.Music);
        PlayMusic();
    }

    /// <summary>A blow has fallen: the music turns fierce until a while of peace has passed.</summary>
    public void OnBlow()
    {
        lastBlow = World.Current.Clock.Time;
        if (fury is not { IsRunning: true })
            fury = GlobalCoroutineStarter.Instance.StartRoutine(Rage());
    }

    IEnumerator Rage()
    {
        Sounds.FadeIntensity(playingMusicID, 1, FierceIn);
        yield return Wait.Until(() => World.Current.Clock.Time - lastBlow > Peace);
        Sounds.FadeIntensity(playingMusicID, 0, FierceOut);
    }

    public void FadeMusicVolume()
    {
        if (IsPlaying(playingMusicID))
            Sounds.FadeVolume(playingMusicID, SoundFadeVolume.BattleConfig.FadingVolumeMultiplier, SoundFadeVolume.BattleConfig.FadingTime);
    }

    public void StopPlayingMusic() => FadeOut(playingMusicID);
    public void StopPlayingAmbience() => FadeOut(playingAmbienceID);
    public void PlayPreExecutionSound() => playingPreExecutionID = Play(SoundIDs.ExecutionJingle, false);
    public void StopPreExecutionSound() => FadeOut(playingPreExecutionID);

    /// <summary>Lets both weapons hum, if they do.</summary>
    public static void PlayCustomWeaponAmbient(WeaponSoundConfig mine, WeaponSoundConfig theirs)
    {
        mine.PlayPlayerSound();
        theirs.PlayOpponentSound();
    }

    public static void StopCustomWeaponAmbient(WeaponSoundConfig mine, WeaponSoundConfig theirs)
    {
        mine.StopAll();
        theirs.StopAll();
    }

    void PlayMusic(SoundIDs music, bool isLoop = true)
    {
        fury?.Stop();
        playingMusicID = Play(music, isLoop);
    }

    int Play(SoundIDs soundID, bool isLoop) => GetSound(soundID) is { } sound ? Sounds.Play(sound, isLoop) : SoundManager.NoPlay;

    static bool IsPlaying(int playID) => Sounds.GetSoundTypeIDByPlayID(playID) != null;

    static void FadeOut(int playID)
    {
        if (IsPlaying(playID))
            Sounds.Stop(playID, true, SoundFadeVolume.BattleConfig.FadingTime);
    }
}
