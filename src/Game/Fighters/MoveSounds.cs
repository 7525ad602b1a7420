using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Fighters;

/// <summary>Plays the swings, the shout and the other sounds of a move at their times, in a fight or in a preview.</summary>
sealed class MoveSounds(AnimationSoundPlayer player)
{
    /// <summary>Milliseconds by which a swing and a shout are heard before the blow.</summary>
    const int SwingLead = 180, ShoutLead = 220;

    Queue<MoveSound> cues = [];
    string? endSound;

    public void Begin(AnimationState state, Move? move, AnimationWeaponSet weapon)
    {
        if (endSound != null && SoundIDs.FromString(endSound) is { } ending)
            player.PlayAnimationSound(ending);
        endSound = move?.EndSound;
        var attack = move != null && AnimationModifiers.IsAttacking(state) ? GetAttackSounds(move, weapon) : [];
        cues = new((move?.Sounds ?? []).Concat(attack).OrderBy(cue => cue.At));
    }

    /// <param name="time">Seconds since the move began.</param>
    public void Advance(float time)
    {
        while (cues.TryPeek(out var cue) && time >= cue.At / 1000f)
            if (SoundIDs.FromString(cues.Dequeue().Sound) is { } sound)
                player.PlayAnimationSound(sound, cue.VolumeMultiplier, cue.StopOnInterrupted);
    }

    /// <summary>The armour as the wind-up begins, a swing before each blow that is no kick, and a shout as long as the wind-up.</summary>
    static IEnumerable<MoveSound> GetAttackSounds(Move move, AnimationWeaponSet weapon)
    {
        if (move.Hits is not [var first, ..])
            yield break;
        var length = first switch { < 500 => "Short", < 750 => "Medium", < 1000 => "Long", _ => "VeryLong" };
        yield return new() { Sound = "BeforeSwing", StopOnInterrupted = true };
        yield return new() { At = first - ShoutLead, Sound = "VoiceAttack" + length, StopOnInterrupted = true };
        var common = weapon switch { AnimationWeaponSet.LS => "SwingLS0", AnimationWeaponSet.SAS => "SwingSAS0", _ => "GreatWeaponSwing" };
        foreach (var hit in move.Hits.Where(hit => hit != move.Kick))
        {
            // The last blow of a move is its heaviest.
            var number = (hit == move.Hits[^1] ? 3 : 1) + Random.Shared.Next(2);
            yield return new() { At = hit - SwingLead, Sound = move.Swing ?? common + number, StopOnInterrupted = true };
        }
    }
}
