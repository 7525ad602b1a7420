using System.Collections;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>The authored motions with which components appear and disappear: the states "Show" and "Hide".</summary>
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
            // An object that is deactivated meanwhile must not block the routine.
            yield return Wait.Until(() => !animator.IsActive || animator.NormalizedTime >= 1);
        }
        else
            yield return Wait.NextFrame;
    }
}
