namespace Quenvar.Lirra.Showcase;

/// <summary>The screen as whoever plays by himself sees it: a journey, a pupil or the wanderer.</summary>
static class PlayedScreen
{
    /// <summary>Null before the first dialog and during a restart.</summary>
    public static BaseDialog? TopDialog => DialogManager.HasInstance ? DialogManager.Instance.GetTopDialog() : null;

    /// <summary>No dialog moves, and nothing keeps the player from pressing.</summary>
    public static bool IsAtRest => DialogManager.HasInstance && DialogManager.Instance.IsSettled && !World.Current.Input.IsBlocked;

    /// <summary>Presses the first thing in reach that fits. False if there is none.</summary>
    public static bool Tap(Func<PointerTarget, bool> fits)
    {
        var input = World.Current.Input;
        if (input.FindReachable().Find(reach => reach.TakesPress && fits(reach.Target)) is not { Target: not null } found)
            return false;
        input.Tap(found.Pixel);
        return true;
    }
}
