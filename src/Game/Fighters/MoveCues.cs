using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Fighters;

/// <summary>Plays the swings and the other sounds of a move at their times, in a fight or in a preview.</summary>
/// <param name="play">Plays a sound and returns its play id.</param>
sealed class MoveSounds(Func<SoundIDs, int> play)
{
    /// <summary>A swing is heard this long before the blow.</summary>
    const float Lead = .18f;

    static readonly Dictionary<AnimationWeaponSet, string> swings = new()
    {
        [AnimationWeaponSet.LS] = "SwingLS0", [AnimationWeaponSet.SAS] = "SwingSAS0", [AnimationWeaponSet.Axe] = "GreatWeaponSwing",
    };

    Move? move;
    AnimationWeaponSet weaponSet;
    int nextBlow, nextSound;

    /// <summary>The play ids of the present move's swings.</summary>
    public List<int> Swinging { get; } = [];

    public void Begin(AnimationState state, Move? begun, AnimationWeaponSet weapon)
    {
        if (move?.EndSound is { } name && SoundIDs.FromString(name) is { } ending)
            play(ending);
        (move, weaponSet) = (begun, weapon);
        (nextBlow, nextSound) = (AnimationModifiers.IsAttacking(state) ? 0 : int.MaxValue, 0);
        Swinging.Clear();
    }

    /// <param name="time">Seconds since the move began.</param>
    public void Advance(float time)
    {
        if (move == null)
            return;
        if (nextSound < move.Sounds.Length && time >= move.Sounds[nextSound].At / 1000f
            && SoundIDs.FromString(move.Sounds[nextSound++].Sound) is { } cue)
            play(cue);
        if (nextBlow >= move.Hits.Length || time < move.Hits[nextBlow] / 1000f - Lead)
            return;
        // The last blow of a move is its heaviest.
        var isHeavy = ++nextBlow == move.Hits.Length;
        var number = (isHeavy ? 3 : 1) + Random.Shared.Next(2);
        if (SoundIDs.FromString(swings[weaponSet] + number) is { } swing)
            Swinging.Add(play(swing));
    }
}
