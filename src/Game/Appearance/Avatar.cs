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

    /// <summary>Clips requested before the first model was built; only its animator knows which of them loop.</summary>
    readonly List<Func<string>> pendingClips = [];

    Task<FighterModel>? building;
    Look? builtLook;
    Func<string>? restClip;
    Matrix4x4? frozenWeapon;
    double? unfrozenSince;

    /// <summary>The model has been replaced.</summary>
    public event Action? Dressed;

    /// <summary>The requested look; its model may still be under construction.</summary>
    public Look? Look { get; private set; }

    /// <summary>The model of <see cref="Look"/> is built and shown.</summary>
    public bool IsReady => Fighter != null && building == null && builtLook == Look;

    /// <summary>Null until the first model is built.</summary>
    public FighterModel? Fighter { get; private set; }

    /// <summary>A battle disables it and advances it with the simulation.</summary>
    public FighterAnimator? Animator => Fighter?.Animator;
    public FaceController Face { get; } = new();

    /// <summary>The stage that draws the model; the world's stage by default.</summary>
    public Stage? Stage
    {
        get => field ?? World.Stage;
        set
        {
            RemoveFromStage();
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

    /// <summary>Seen from close by: builds the detailed figure at every quality. Set it before <see cref="Wear"/>.</summary>
    public bool IsCloseUp { get; set; }

    /// <summary>Replaces parts of a special character's appearance; set it before <see cref="Wear"/>.</summary>
    public AvatarOverride? Override { get; set; }

    /// <summary>Transforms the model's own space into the stage.</summary>
    public Matrix4x4 Place => Matrix4x4.CreateScale(Override?.Scale ?? 1) * Placement.World;

    public bool IsWeaponFrozen => frozenWeapon != null;

    /// <summary>Changes the look. Of several changes in quick succession, those in between may be skipped.</summary>
    public void Wear(Look look)
    {
        Look = Override?.Apply(look) ?? look;
        UpdateModel();
    }

    /// <summary>Plays a state once and returns to the rest clip; a looping state becomes the rest clip.</summary>
    public void Play(AnimationState state, float blend = .2f) => Play(() => ClipOf(state), blend);

    /// <summary>The same by the name of a clip.</summary>
    public void Play(string clip, float blend = .2f) => Play(() => clip, blend);

    /// <param name="clip">Evaluated when it plays: the clip of a state depends on the body, which may still change.</param>
    void Play(Func<string> clip, float blend)
    {
        if (Animator is not { } animator)
            pendingClips.Add(clip);
        else if (animator.Play(clip(), blend) && animator.IsLooping)
            restClip = clip;
    }

    /// <summary>The state that plays an emote: the emote's own clip, unless the character has one of its own.</summary>
    public string GetEmoteState(string clip) => Override?.Emote != null ? AvatarOverride.EmoteState : clip;

    /// <summary>Keeps the weapon in place while the hand moves on.</summary>
    public void FreezeWeapon()
    {
        if (Fighter != null && frozenWeapon == null)
            frozenWeapon = Fighter.Model.Bones[(int)Bone.Weapon] * Fighter.Model.Place;
    }

    /// <summary>Returns the weapon to the hand.</summary>
    public void UnfreezeWeapon()
    {
        if (frozenWeapon != null)
            unfrozenSince ??= Clock.UnscaledTime;
    }

    protected override void OnFrame()
    {
        UpdateModel();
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

    protected override void OnDisable() => RemoveFromStage();

    /// <summary>Shows a finished model and starts building the requested one; at most one build runs at a time.</summary>
    void UpdateModel()
    {
        if (building == null && builtLook != Look)
        {
            building = FighterStudio.Instance.Make(Look!, IsCloseUp);
            builtLook = Look;
        }
        if (building is not { IsCompleted: true } finished)
            return;
        building = null;
        if (finished.IsCompletedSuccessfully)
            SetModel(finished.Result);
        else
            EngineLog.Exception(finished.Exception!.GetBaseException());
    }

    void SetModel(FighterModel next)
    {
        var before = Fighter;
        RemoveFromStage();
        Fighter = next;
        next.Figure.ShowsWeapon = ShowsWeapon;
        var continues = before != null && next.Continue(before);
        next.Animator.Overrides.Clear();
        Override?.Install(next.Animator, FighterStudio.Instance.Motion);
        if (!continues)
        {
            next.Animator.Ended += _ => PlayRestClip(next.Animator);
            next.Animator.Play(RestClip, 0);
            pendingClips.ForEach(clip => Play(clip, 0));
            pendingClips.Clear();
            next.Animator.Advance(0);
        }
        Dressed?.Invoke();
    }

    void PlayRestClip(FighterAnimator animator)
    {
        // In a battle the simulation chooses the next state.
        if (!animator.Enabled)
            return;
        animator.Play(RestClip, .2f);
    }

    void RemoveFromStage()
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
            frozenWeapon = null;
            unfrozenSince = null;
            return;
        }
        var left = frozen * inverse;
        var turn = Quaternion.Slerp(Quaternion.CreateFromRotationMatrix(left), Quaternion.CreateFromRotationMatrix(weapon), part);
        weapon = Matrix4x4.CreateFromQuaternion(turn)
            * Matrix4x4.CreateTranslation(Vector3.Lerp(left.Translation, weapon.Translation, part));
    }

    string RestClip => restClip?.Invoke() ?? ClipOf(AnimationState.IdleUI);

    string ClipOf(AnimationState state) =>
        FighterMotion.GetClipName(state, AnimStateParams.Default, Look?.Body == "female" ? 'f' : 'm');
}
