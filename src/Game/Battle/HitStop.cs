using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Gives a hit its weight: both fighters hold the drawn pose for a moment, then catch up. The simulation does not wait for them.
/// </summary>
public sealed class HitStop
{
    /// <summary>Seconds between a hit and its hit stop, in which the struck body begins to give way.</summary>
    const float Delay = .06f;

    /// <summary>Seconds of hit stop after the last hit of a card, and after an earlier one.</summary>
    const float Duration = .1f, ComboDuration = .04f;
    const float CatchUpDuration = .05f;

    float untilStop, untilEnd, catchUp;

    public void Begin(BattleHitInfo hit)
    {
        untilStop = Delay;
        untilEnd = Delay + (hit.HitCount > 1 && !hit.IsLastHit ? ComboDuration : Duration);
        catchUp = CatchUpDuration;
    }

    /// <summary>Returns how much of the movement that is not yet shown the coming frame shows, from 0 to 1.</summary>
    public float Advance(float seconds)
    {
        untilStop -= seconds;
        untilEnd -= seconds;
        if (untilStop > 0)
            return 1;
        if (untilEnd > 0)
            return 0;
        var part = catchUp > seconds ? seconds / catchUp : 1;
        catchUp -= seconds;
        return part;
    }
}
