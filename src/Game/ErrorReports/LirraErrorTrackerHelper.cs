using Quenvar.ErrorTracker;

namespace Quenvar.Lirra.ErrorReports;

/// <summary>The context that is attached to every error report.</summary>
public static class LirraErrorTrackerHelper
{
    public static void ResetContext() => ErrorTrackerManager.UserData.Extra = [];

    /// <summary>Sets a value, or removes it when it is null.</summary>
    public static void SetKeyValue(string key, string? value)
    {
        if (value == null)
            ErrorTrackerManager.UserData.Extra.TryRemove(key, out _);
        else
            ErrorTrackerManager.UserData.Extra[key] = value;
    }

    public static void SetRoomID(string? roomID) => SetKeyValue("roomID", roomID);
    public static void SetGameDataVersion(string version) => SetKeyValue("gameDataVersion", version);
    public static void SetGameDataHash(string hash) => SetKeyValue("gameDataHash", hash);
    public static void SetLastButton(string buttonHierarchyPath) => SetKeyValue("lastButton", buttonHierarchyPath);
}
