namespace Quenvar.Lirra.Effects;

/// <summary>The moments of a move that its effects can be timed from.</summary>
public enum MoveMoment { Start, Activate, EachHit, LastHit, Jump, Landing, CounterHit }

/// <summary>What shows at a moment of a clip, from "fx/moves.json": an effect, an aura, a face, a frozen weapon, or several.</summary>
public sealed record AnimationEffectEvent : EffectPlacement
{
    public MoveMoment On { get; init; }

    /// <summary>Milliseconds after that moment; below zero before it.</summary>
    public int At { get; init; }

    /// <summary>Milliseconds for which the effect loops, the aura shows and the weapon stays frozen.</summary>
    public int For { get; init; }

    /// <summary>The effect follows its point instead of staying where it began.</summary>
    public bool AsChild { get; init; }

    /// <summary>The effect waits until its point is near the ground, and is dropped if that takes too long.</summary>
    public bool ByElevation { get; init; }

    /// <summary>Only for players who want to see blood.</summary>
    public bool IsBlood { get; init; }

    public string? Aura { get; init; }
    public FaceExpression? Face { get; init; }

    /// <summary>Milliseconds in which the face changes, and the weight that its expression reaches, up to 100.</summary>
    public int FaceTime { get; init; } = 120;
    public float FacePower { get; init; } = 100;

    /// <summary>The expressions that the face already has stay.</summary>
    public bool AddsFace { get; init; }
    public bool FreezesWeapon { get; init; }

    /// <summary>Seconds into the clip at which it fires; none if the move has no such moment.</summary>
    internal IEnumerable<float> TimesIn(Move? move)
    {
        IEnumerable<int?> moments = On switch
        {
            MoveMoment.Start => [0],
            MoveMoment.Activate => [move?.Activate],
            MoveMoment.EachHit => move?.Hits.Cast<int?>() ?? [],
            MoveMoment.LastHit => [move?.Hits is [.., var last] ? last : null],
            MoveMoment.Jump => [move?.Jump is [var jump, _] ? jump : null],
            MoveMoment.Landing => [move?.Jump is [_, var landing] ? landing : null],
            _ => [move?.CounterHit],
        };
        return moments.OfType<int>().Select(moment => (moment + At) / 1000f);
    }
}
