namespace Quenvar.Utilities;

/// <summary>Runs a callback of one feature for another, so that its failure is reported and goes no further.</summary>
public static class SafeInvoke
{
    public static void Invoke(Action action) => InvokeWithResult(() =>
    {
        action();
        return true;
    }, false);

    public static T InvokeWithResult<T>(Func<T> action, T defaultResult)
    {
        try
        {
            return action();
        }
        catch (Exception exception)
        {
            LogException(exception);
            return defaultResult;
        }
    }

    /// <summary>Writes the failure with its stack trace to the engine's log, from where the error tracker takes it.</summary>
    public static void LogException(Exception exception) => EngineLog.Write(EngineLogType.Error, exception.ToString(), "");
}
