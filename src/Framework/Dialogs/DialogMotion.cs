using System.Collections;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>The authored motions with which things come onto the screen and leave it: the states "Show" and "Hide".</summary>
public static class DialogMotion
{
    public static IEnumerator Play(Component target, string motion, bool visible)
    {
        if (motion.Length > 0)
        {
            var animator = target.Object.GetOrAdd<Animator>();
            var path = "ui/Motion/" + motion;
            if (animator.Source != path)
                animator.Source = path;
            animator.Play(visible ? "Show" : "Hide");
            // Whoever is switched off meanwhile holds nobody up.
            yield return Wait.Until(() => !animator.IsActive || animator.NormalizedTime >= 1);
        }
        else
            yield return Wait.NextFrame;
    }
}
