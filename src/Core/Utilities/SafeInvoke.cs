namespace Quenvar.Utilities;

/// <summary>Runs a callback of one feature for another, so that its failure is reported and goes no further.</summary>
public static class SafeInvoke
{
    /// <summary>Where caught failures go: message and stack trace. The error tracker takes this place at start-up.</summary>
    public static Action<string, string> Reporter { get; set; } = (message, stack) => EngineLog.Write(EngineLogType.Exception, message, stack);

    public static void Invoke(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            LogException(exception);
        }
    }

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

    public static void LogException(Exception exception)
    {
        try
        {
            Reporter(exception.Message, exception.StackTrace ?? "");
        }
        catch (Exception reporting)
        {
            EngineLog.Exception(exception);
            EngineLog.Exception(reporting);
        }
    }
}
