using Quenvar.Forge;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Appearance;

/// <summary>
/// A fighter's model, animation and face, in a battle or a menu. It stands at this object and faces along its x axis.
/// A new look is built on a worker thread; the previous model shows until then.
/// </summary>
public sealed class Avatar : Component
{
    const float UnfreezeDuration = .15f;

    /// <summary>What was played before the first figure was made; only its animator knows which clips loop.</summary>
    readonly List<Func<string>> waiting = [];

    Task<FighterModel>? making;
    Look? made;
    Func<string>? resting;
    Matrix4x4? frozenWeapon;
    double? unfrozenSince;

    /// <summary>The model has been replaced.</summary>
    public event Action? Dressed;

    /// <summary>The requested look; its model may still be in the making.</summary>
    public Look? Look { get; private set; }

    /// <summary>The model of <see cref="Look"/> is built and shown.</summary>
    public bool IsReady => Fighter != null && making == null && made == Look;

    /// <summary>Null until the first model is built.</summary>
    public FighterModel? Fighter { get; private set; }

    /// <summary>A fight switches it off and advances it by its own steps.</summary>
    public FighterAnimator? Animator => Fighter?.Animator;
    public FaceController Face { get; } = new();

    /// <summary>The stage that draws the model; the world's stage by default.</summary>
    public Stage? Stage
    {
        get => field ?? World.Stage;
        set
        {
            Leave();
            field = value;
        }
    }

    public bool ShowsWeapon
    {
        get;
        set
        {
            field = value;
            Fighter?.Figure.ShowsWeapon = value;
        }
    } = true;

    /// <summary>It is seen from near and gets the fine figure at every quality; set it before <see cref="Wear"/>.</summary>
    public bool IsCloseUp { get; set; }

    /// <summary>What a special character has of its own; set it before <see cref="Wear"/>.</summary>
    public AvatarOverride? Override { get; set; }

    /// <summary>From the model's own space into the stage.</summary>
    public Matrix4x4 Place => Matrix4x4.CreateScale(Override?.Scale ?? 1) * Placement.World;

    public bool IsWeaponFrozen => frozenWeapon != null;

    /// <summary>Changes the look. Of several changes in quick succession, those in between may be skipped.</summary>
    public void Wear(Look look)
    {
        Look = Override?.Apply(look) ?? look;
        Work();
    }

    /// <summary>Plays a state once and returns to the rest clip; a looping state becomes the rest clip.</summary>
    public void Play(AnimationState state, float blend = .2f) => Play(() => ClipOf(state), blend);

    /// <summary>The same by the name of a clip.</summary>
    public void Play(string clip, float blend = .2f) => Play(() => clip, blend);

    /// <param name="clip">Asked when it plays: the clip of a state depends on the body, which may still change.</param>
    void Play(Func<string> clip, float blend)
    {
        if (Animator is not { } animator)
            waiting.Add(clip);
        else if (animator.Play(clip(), blend) && animator.IsLooping)
            resting = clip;
    }

    /// <summary>The state that plays an emote: the emote's own clip, unless the character has one of its own.</summary>
    public string GetEmoteState(string clip) => Override?.Emote != null ? AvatarOverride.EmoteState : clip;

    /// <summary>Leaves the weapon where it is while the hand moves on.</summary>
    public void FreezeWeapon()
    {
        if (Fighter != null && frozenWeapon == null)
            frozenWeapon = Fighter.Model.Bones[(int)Bone.Weapon] * Fighter.Model.Place;
    }

    /// <summary>Brings it back into the hand.</summary>
    public void UnfreezeWeapon()
    {
        if (frozenWeapon != null)
            unfrozenSince ??= Clock.UnscaledTime;
    }

    protected override void OnFrame()
    {
        Work();
        Animator?.Update(Clock.Delta);
    }

    protected override void OnLateFrame()
    {
        if (Fighter is not { } fighter || Stage is not { } stage)
            return;
        Face.Update(Clock.Delta, Clock.Time);
        fighter.Figure.Express(Face.Weights);
        fighter.Model.Place = Place;
        if (frozenWeapon is { } frozen)
            HoldWeapon(fighter.Model, frozen);
        if (!stage.Models.Contains(fighter.Model))
            stage.Models.Add(fighter.Model);
    }

    protected override void OnDisable() => Leave();

    /// <summary>Shows a finished model and starts building the requested one; at most one build runs at a time.</summary>
    void Work()
    {
        if (making == null && made != Look)
            (made, making) = (Look, FighterStudio.Instance.Make(Look!, IsCloseUp));
        if (making is not { IsCompleted: true } finished)
            return;
        making = null;
        if (finished.IsCompletedSuccessfully)
            Dress(finished.Result);
        else
            EngineLog.Exception(finished.Exception!.GetBaseException());
    }

    void Dress(FighterModel next)
    {
        var before = Fighter;
        Leave();
        Fighter = next;
        next.Figure.ShowsWeapon = ShowsWeapon;
        var continues = before != null && next.Continue(before);
        next.Animator.Overrides.Clear();
        Override?.Install(next.Animator, FighterStudio.Instance.Motion);
        if (!continues)
        {
            next.Animator.Ended += _ => Rest(next.Animator);
            next.Animator.Play(RestClip, 0);
            waiting.ForEach(clip => Play(clip, 0));
            waiting.Clear();
            next.Animator.Advance(0);
        }
        Dressed?.Invoke();
    }

    void Rest(FighterAnimator animator)
    {
        // In a battle the simulation chooses the next state.
        if (!animator.Enabled)
            return;
        animator.Play(RestClip, .2f);
    }

    void Leave()
    {
        if (Fighter != null)
            Stage?.Models.Remove(Fighter.Model);
    }

    void HoldWeapon(Model model, Matrix4x4 frozen)
    {
        Matrix4x4.Invert(model.Place, out var inverse);
        ref var weapon = ref model.Bones[(int)Bone.Weapon];
        var part = unfrozenSince is { } since ? (float)(Clock.UnscaledTime - since) / UnfreezeDuration : 0;
        if (part >= 1)
        {
            (frozenWeapon, unfrozenSince) = (null, null);
            return;
        }
        var left = frozen * inverse;
        var turn = Quaternion.Slerp(Quaternion.CreateFromRotationMatrix(left), Quaternion.CreateFromRotationMatrix(weapon), part);
        weapon = Matrix4x4.CreateFromQuaternion(turn)
            * Matrix4x4.CreateTranslation(Vector3.Lerp(left.Translation, weapon.Translation, part));
    }

    string RestClip => resting?.Invoke() ?? ClipOf(AnimationState.IdleUI);

    string ClipOf(AnimationState state) =>
        FighterMotion.GetClipName(state, AnimStateParams.Default, Look?.Body == "female" ? 'f' : 'm');
}
