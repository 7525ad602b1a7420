/*
 * Holds at most one request per layer and hands the active one to AnimationController, which
 * starts it with its next time step. Playing or clearing a layer changes its slot and then
 * compares the active request with the current one by reference. When the current request's move
 * ends, its slot is emptied and a request waiting in the other layer starts.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>The layers of animation requests; the lower value has priority.</summary>
public enum AnimationLayer { Secondary, Primary }

/// <summary>A request for an animation state.</summary>
public sealed class AnimationInfo
{
    public AnimationInfo(AnimationLayer layer, AnimationState animation, AnimStateParams? parameters = null)
    {
        Layer = layer;
        Animation = animation;
        // The copy leaves the shared defaults untouched, and the payload lets OnAnimationEvent
        // recognise which request an event belongs to.
        Parameters = (parameters ?? AnimStateParams.Default) with { Payload = this };
    }

    public AnimationLayer Layer { get; }
    public AnimationState Animation { get; }
    public AnimStateParams Parameters { get; }
}

/// <summary>Keeps a request for each layer and plays the one with the highest priority.</summary>
public sealed class LayeredAnimationController
{
    readonly AnimationController animationController;
    readonly AnimationInfo?[] animations = new AnimationInfo?[2];

    public LayeredAnimationController(AnimationController animationController)
    {
        this.animationController = animationController;
        animationController.AnimationEventTriggered += OnAnimationEvent;
    }

    public AnimationInfo DefaultAnimation { get; } = new(AnimationLayer.Primary, AnimationState.Idle);
    public AnimationInfo? CurrentAnimation { get; private set; }

    public void PlayAnimation(AnimationLayer layer, AnimationState animation, AnimStateParams? parameters = null)
    {
        animations[(int)layer] = new(layer, animation, parameters);
        PlayActiveAnimation(false);
    }

    public void ClearAnimation(AnimationLayer layer, bool allowDefaultAnimation)
    {
        animations[(int)layer] = null;
        PlayActiveAnimation(allowDefaultAnimation);
    }

    /// <summary>
    /// Does not stop the running state; with no current request, its end event is simply ignored.
    /// </summary>
    public void Clear()
    {
        Array.Clear(animations);
        CurrentAnimation = null;
    }

    public AnimationInfo GetActiveAnimation() => animations[0] ?? animations[1] ?? DefaultAnimation;

    void PlayActiveAnimation(bool allowDefaultAnimation)
    {
        var active = GetActiveAnimation();
        // Each PlayAnimation creates a new object, so repeating the active layer's state restarts
        // it, while a request under a higher layer is only stored.
        if (active == CurrentAnimation || (active == DefaultAnimation && !allowDefaultAnimation))
            return;
        CurrentAnimation = active;
        animationController.SetNextAnimation(active.Animation, active.Parameters);
    }

    void OnAnimationEvent(AnimationEvent item, AnimationInfo? request)
    {
        // AnimationController has already queued its follow-up here. A waiting request replaces
        // it; with both layers empty, passing false lets it stand.
        if (item.EventType == AnimationEventType.AnimationEnd && request != null && request == CurrentAnimation &&
            item.State == request.Animation)
            ClearAnimation(request.Layer, false);
    }
}
