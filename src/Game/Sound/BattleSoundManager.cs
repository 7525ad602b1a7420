using Quenvar.Forge;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Sound;

/// <summary>The fighter who makes a sound. Outside a battle he has no controller.</summary>
public sealed record SoundingFighter
{
    public PlayerController? Controller { get; init; }
    public bool IsMale { get; init; } = true;

    /// <summary>The material of his waist armour; null for cloth.</summary>
    public EquipmentMaterial? Armour { get; init; }
    public WeaponType Weapon { get; init; } = WeaponType.LongSword;

    public bool IsOpponent => Controller is { IsMyController: false };

    /// <summary>For a look that was not made from equipment records, the set of the waist armour decides about the material.</summary>
    public static SoundingFighter Of(Look look) => new()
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
/// <param name="player">The fighter for sounds that are requested without one.</param>
public sealed class BattleSoundManager(SoundingFighter? player = null)
{
    /// <summary>Seconds in which the music becomes intense and calm again, and seconds without a hit before it does the latter.</summary>
    const float IntenseFade = 0.8f, CalmFade = 3, CalmDelay = 6;

    /// <summary>Seconds in which the music before an overtime fades out, and that of the overtime itself.</summary>
    const float OvertimeFade = 0.3f;

    /// <summary>The opponent's voice is lower, so that two fighters of one gender are told apart.</summary>
    const float OpponentPitch = .88f;

    readonly Dictionary<(SoundIDs, bool IsOpponent), int> playedSoundIndexDict = [];
    int playingMusicID = SoundManager.NoPlay, playingAmbienceID = SoundManager.NoPlay, playingPreExecutionID = SoundManager.NoPlay;
    double lastHitTime;
    bool isOvertime;
    Routine? intensity;

    /// <summary>The sounds of the arena.</summary>
    public ArenaSound Place { get; init; } = new("stone", "wind", "battle");

    /// <summary>How the fight ended for the player.</summary>
    public BattleWinState? WinState { get; set; }

    static SoundManager Sounds => SoundManager.Instance;
    static SoundLibrary Library => SoundLibrary.Instance;

    /// <summary>The sound of a catalogue entry for this fighter; null when he makes none.</summary>
    public SoundReference? GetSound(SoundIDs soundID, SoundingFighter? fighter = null)
    {
        if (!Check.That(soundID.Type != SoundIDsType.None, $"[SFX] Get non-support SoundIDsType should not happen: {soundID.Type}"))
            return null;
        // A death by overtime or a status effect is no hit.
        if ((Is(soundID, SoundIDs.GetHit) || Is(soundID, SoundIDs.OverGetHit)) && fighter?.Controller?.BattleController.KillingSource
            is BattleTransactionSource.Overtime or BattleTransactionSource.StatusEffect)
            return null;
        var isOpponent = fighter is { IsOpponent: true };
        var sound = Library.Get(soundID, Fill(soundID.Clips[Choose(soundID, isOpponent)], fighter));
        return isOpponent && soundID.Clip.Contains("{gender}") ? sound with { Pitch = sound.Pitch * OpponentPitch } : sound;
    }

    /// <summary>The clip that plays on top of a sound. None for a hit by a kick or a shield, which lacks the weapon's part.</summary>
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
        var count = soundID.Clips.Length;
        var last = playedSoundIndexDict.GetValueOrDefault((soundID, isOpponent), -1);
        var drawn = Random.Shared.Next(count);
        return playedSoundIndexDict[(soundID, isOpponent)] = soundID.Selection switch
        {
            MemberSelectionTypes.Random => drawn,
            MemberSelectionTypes.RandomExcludePrevious when drawn != last => drawn,
            _ => (last + 1) % count,
        };
    }

    /// <summary>Fills the placeholders in the name of a clip.</summary>
    string Fill(string clip, SoundingFighter? fighter)
    {
        fighter ??= player ?? new();
        return Place.Fill(clip).Replace("{hit}", GetHitClip(fighter))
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
            .Replace("{outcome}", WinState switch
            {
                BattleWinState.Win => "music:victory",
                BattleWinState.Lose => "music:defeat",
                _ => "draw",
            });
    }

    /// <summary>The clip of a hit: by how it was blocked, else by what struck and how hard.</summary>
    static string GetHitClip(SoundingFighter fighter)
    {
        if (fighter.Controller is not { } struck || struck.Other.BattleController.AttackHitInfo is not { } hit)
            return SoundIDs.GetHitMediumArmor.Clip;
        if (hit.BlockResult == BlockResultType.Blocked)
            return struck.PlayerBattleData.Weapon is var weapon && weapon == WeaponType.SwordAndShield ? "block-shield"
                : weapon == WeaponType.GreatWeapon ? "block-haft" : "block-blade";
        // The hit decides, because its reaction begins with the next step.
        var strength = struck.PlayerBattleState.GetHitState.IsDefenseBreaking ? HitStrength.BlockBreak
            : hit.GetHitType?.Strength ?? HitStrength.Light;
        return (hit.HitAttackType, strength) switch
        {
            (HitAttackType.Shield, _) => "hit-shield",
            (HitAttackType.Kick, _) => SoundIDs.GetHitKickArmor.Clip,
            (_, HitStrength.BlockBreak) => "guard-break",
            (_, HitStrength.Light) => SoundIDs.GetHitLightArmor.Clip,
            (_, HitStrength.Heavy or HitStrength.Knockdown or HitStrength.Knockback or HitStrength.KnockdownDead) =>
                SoundIDs.GetHitHeavyArmor.Clip,
            _ => SoundIDs.GetHitMediumArmor.Clip,
        };
    }

    /// <summary>The sound of the attacker's weapon in a hit that was not blocked.</summary>
    static string GetBiteClip(SoundingFighter fighter) => fighter.Controller?.Other is not { } striker ? ""
        : striker.BattleController.AttackHitInfo is { BlockResult: BlockResultType.Blocked } ? ""
        : $"bite-{GetName(striker.PlayerBattleData.Weapon)}";

    static string GetName(WeaponType weapon) =>
        weapon == WeaponType.GreatWeapon ? "great" : weapon == WeaponType.SwordAndShield ? "short" : "sword";

    /// <summary>Called while the fight loads, so that neither the music nor a hit is late.</summary>
    public void PreloadSounds() => Library.Preload(Fill(SoundIDs.SceneMusic.Clip, null));

    public void PlayMusic() => PlayMusic(SoundIDs.SceneMusic);
    public void PlayBossFightMusic() => PlayMusic(SoundIDs.BossFightBattleScene);
    public void PlayAmbience() => playingAmbienceID = Play(SoundIDs.Ambience, true);

    public void OnOvertimeStarted()
    {
        Sounds.Stop(SoundTypeID.Music, true, OvertimeFade);
        PlayMusic(SoundIDs.Overtime, false);
        isOvertime = true;
    }

    /// <summary>After an overtime the battle music starts again.</summary>
    public void OnRoundEnded()
    {
        if (!isOvertime)
            return;
        isOvertime = false;
        Sounds.Stop(SoundTypeID.Music, true, OvertimeFade);
        PlayMusic();
    }

    /// <summary>Called for each hit: makes the music intense until there has been none for a while.</summary>
    public void OnBlow()
    {
        lastHitTime = World.Current.Clock.Time;
        if (intensity is not { IsRunning: true })
            intensity = GlobalCoroutineStarter.Instance.StartRoutine(PlayIntensely());
    }

    IEnumerator PlayIntensely()
    {
        Sounds.FadeIntensity(playingMusicID, 1, IntenseFade);
        yield return Wait.Until(() => World.Current.Clock.Time - lastHitTime > CalmDelay);
        Sounds.FadeIntensity(playingMusicID, 0, CalmFade);
    }

    public void FadeMusicVolume()
    {
        if (IsPlaying(playingMusicID))
            Sounds.FadeVolume(playingMusicID, SoundFadeVolume.BattleConfig.FadingVolumeMultiplier, SoundFadeVolume.BattleConfig.FadingTime);
    }

    public void StopPlayingMusic() => FadeOut(ref playingMusicID);
    public void StopPlayingAmbience() => FadeOut(ref playingAmbienceID);
    public void PlayPreExecutionSound() => playingPreExecutionID = Play(SoundIDs.ExecutionJingle, false);
    public void StopPreExecutionSound() => FadeOut(ref playingPreExecutionID);

    /// <summary>Starts the ambient sounds of both weapons, if they have any.</summary>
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
        intensity?.Stop();
        playingMusicID = Play(music, isLoop);
    }

    int Play(SoundIDs soundID, bool isLoop) => GetSound(soundID) is { } sound ? Sounds.Play(sound, isLoop) : SoundManager.NoPlay;

    static bool IsPlaying(int playID) => Sounds.GetSoundTypeIDByPlayID(playID) != null;

    /// <summary>Forgets the play, so that no later fade brings it back.</summary>
    static void FadeOut(ref int playID)
    {
        if (IsPlaying(playID))
            Sounds.Stop(playID, true, SoundFadeVolume.BattleConfig.FadingTime);
        playID = SoundManager.NoPlay;
    }
}
