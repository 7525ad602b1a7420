using Quenvar.Lirra.SettingsManagement;

namespace Quenvar.Lirra.Effects;

/// <summary>
/// Everything that shows on and around one avatar, in a battle or a preview: the trail of its blade, the timed effects of its clips
/// and its auras. All of it hides with the avatar and leaves the stage with <see cref="Dispose"/>.
/// </summary>
public sealed class FXController : IDisposable
{
    /// <summary>How low a point must be for a ground effect, and for how many seconds the effect waits for that.</summary>
    const float GroundHeight = .1f, GroundWait = .3f;

    readonly Avatar avatar;
    readonly StageEffects effects;
    readonly FXData data;
    readonly Vector3 dust;
    readonly BladeTrail trail;

    /// <summary>The events of the present clip that have not fired yet.</summary>
    readonly List<(float Time, AnimationEffectEvent Event)> due = [];

    /// <summary>Started by the present clip; they end when the next clip begins.</summary>
    readonly List<LiveEffect> clipEffects = [];
    readonly List<string> clipAuras = [];

    /// <summary>The change of expression that is under way, and the time of the clip at which it began.</summary>
    (AnimationEffectEvent Event, float Start)? emotion;
    float? unfreezeTime;
    bool isDisposed;

    /// <param name="dust">The colour of dust where the avatar stands.</param>
    public FXController(Avatar avatar, StageEffects effects, Vector3 dust)
    {
        this.avatar = avatar;
        this.effects = effects;
        this.dust = dust;
        data = effects.Book.FX;
        Auras = new(this, data);
        trail = new(() => IsShown && avatar is { ShowsWeapon: true, IsWeaponFrozen: false } && !IsStruck ? avatar.Fighter : null,
            effects.Book);
        effects.Stage.Effects.Add(trail);
    }

    public AuraPlayer Auras { get; }

    /// <summary>The special effects of the avatar's weapon, if it has any.</summary>
    public WeaponFXConfig? Weapon => data.FindWeapon(avatar.Look?.Weapon?.Model);

    internal bool IsShown => !isDisposed && avatar is { IsAlive: true, IsActive: true, Fighter: not null };

    /// <summary>A weapon that is knocked aside leaves no trail.</summary>
    bool IsStruck => avatar.Animator!.State.StartsWith("GetHit", StringComparison.Ordinal);

    /// <summary>1 when the avatar looks to the right, -1 to the left.</summary>
    float Facing => avatar.Place.M11 < 0 ? -1 : 1;

    /// <summary>Where a point of the avatar is on the stage.</summary>
    public Vector3 Locate(FXTarget target) => Vector3.Transform(avatar.Fighter?.Find(target) ?? default, avatar.Place);

    /// <summary>Loads the events of the clip that has just begun, and ends the effects of the previous clip.</summary>
    /// <param name="move">The timing of the clip in the battle rules.</param>
    public void LoadFX(Move? move = null)
    {
        EndClip();
        var events = data.States.GetValueOrDefault(avatar.Animator!.State) ?? [];
        due.AddRange(events.SelectMany(item => item.TimesIn(move).Select(time => (time, item))));
        foreach (var cue in move?.Sounds ?? [])
            if (data.Cues.TryGetValue(cue.Sound, out var effect))
                due.Add((cue.At / 1000f, new() { Effect = move!.Step < 0 && effect == "dash" ? "dash back" : effect }));
    }

    /// <summary>Called once per frame, after the avatar has moved.</summary>
    public void Advance(float seconds)
    {
        if (avatar.Fighter is not { } fighter)
            return;
        var time = fighter.Animator.Time;
        for (var i = 0; i < due.Count; i++)
            if (time >= due[i].Time && TryFire(due[i].Event, due[i].Time, time))
                due.RemoveAt(i--);
        if (emotion is { } change)
            Express(change.Event, time - change.Start);
        if (time >= unfreezeTime)
            Unfreeze();
        Auras.Advance(seconds, fighter.Model.Glows);
        trail.Color = fighter.Model.Glows[(int)GlowSlot.Weapon] is { Strength: > .3f } glow ? glow.Color : Weapon?.Trail;
    }

    /// <summary>Starts an effect at each of its points. The caller ends them.</summary>
    /// <param name="asChild">They follow their points, and hide with the avatar.</param>
    public IEnumerable<LiveEffect> Place(EffectPlacement placement, Vector3 tint, bool asChild)
    {
        List<LiveEffect> started = [];
        foreach (var target in placement.Effect == null ? [] : placement.Targets)
        {
            var anchor = new EffectAnchor(this, target, placement.To ?? target, placement.OnTheGround);
            if (effects.Keep(placement.Effect!, default, Facing, placement.Tint ?? tint) is not { } effect)
                continue;
            effect.Scale = placement.Scale * (avatar.Override?.Scale ?? 1);
            (effect.At, effect.To) = anchor.Locate();
            effect.Anchor = asChild ? anchor : null;
            started.Add(effect);
        }
        return started;
    }

    public void Dispose()
    {
        EndClip();
        Auras.HideAll();
        avatar.Fighter?.Model.Glows.AsSpan().Clear();
        effects.Stage.Effects.Remove(trail);
        isDisposed = true;
    }

    /// <summary>False while a ground effect still waits for its point.</summary>
    bool TryFire(AnimationEffectEvent item, float dueTime, float time)
    {
        if (item.ByElevation && Locate(item.Targets[0]).Y > GroundHeight)
            return time > dueTime + GroundWait;
        if (item.IsBlood && !SettingsManager.Instance.ShowBloodVFX)
            return true;
        var seconds = item.For / 1000f;
        foreach (var effect in Place(item, dust, item.AsChild))
        {
            effect.End(seconds);
            clipEffects.Add(effect);
        }
        if (item.Aura != null)
        {
            Auras.Show(item.Aura, seconds);
            clipAuras.Add(item.Aura);
        }
        if (item.Face != null)
        {
            avatar.Face.SaveExpressions();
            emotion = (item, dueTime);
        }
        if (item.FreezesWeapon)
        {
            avatar.FreezeWeapon();
            unfreezeTime = dueTime + seconds;
        }
        return true;
    }

    void Express(AnimationEffectEvent item, float time)
    {
        var (face, duration) = (item.Face!.Value, item.FaceTime / 1000f);
        if (time < duration)
        {
            avatar.Face.LerpExpressionBicubicManual(face, item.FacePower, time, duration, item.AddsFace);
            return;
        }
        avatar.Face.SetExpressionManual(face, item.FacePower, item.AddsFace);
        emotion = null;
    }

    void EndClip()
    {
        due.Clear();
        emotion = null;
        if (avatar.Face.IsManual)
            avatar.Face.StartIdle();
        clipEffects.ForEach(effect => effect.End());
        clipEffects.Clear();
        clipAuras.ForEach(Auras.Hide);
        clipAuras.Clear();
        if (unfreezeTime != null)
            Unfreeze();
    }

    void Unfreeze()
    {
        avatar.UnfreezeWeapon();
        unfreezeTime = null;
    }
}

/// <summary>The points of an avatar that an effect follows.</summary>
sealed record EffectAnchor(FXController Owner, FXTarget From, FXTarget To, bool IsOnTheGround)
{
    public (Vector3 From, Vector3 To) Locate() => (Find(From), Find(To));

    Vector3 Find(FXTarget target) => Owner.Locate(target) * new Vector3(1, IsOnTheGround ? 0 : 1, 1);
}
