using System.Globalization;
using Quenvar.Json;

namespace Quenvar.Utilities;

/// <summary>
/// Small values that this installation remembers. They reach the disk with <see cref="Save"/> and at the end of the session.
/// </summary>
public sealed class Preferences : Singleton<Preferences>
{
    const string FileName = "preferences.json";

    readonly Dictionary<string, string> values = FileWrapper.LoadJson<Dictionary<string, string>>(FileName);
    bool isChanged;

    public static string GetString(string key, string defaultValue = "") => Instance.values.GetValueOrDefault(key, defaultValue);

    public static int GetInt(string key, int defaultValue = 0) =>
        int.TryParse(GetString(key), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public static float GetFloat(string key, float defaultValue = 0) =>
        float.TryParse(GetString(key), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetString(string key, string value)
    {
        var preferences = Instance;
        preferences.isChanged |= GetString(key, null!) != value;
        preferences.values[key] = value;
    }

    public static bool HasKey(string key) => Instance.values.ContainsKey(key);
    public static void DeleteKey(string key) => Instance.isChanged |= Instance.values.Remove(key);

    public static void DeleteAll()
    {
        Instance.values.Clear();
        Instance.isChanged = true;
        Save();
    }

    /// <summary>Writes the changed values to the disk. After a disk fault the next call tries again.</summary>
    public static void Save()
    {
        var preferences = Instance;
        if (preferences.isChanged)
            preferences.isChanged = !FileWrapper.TrySave(FileName, JsonText.Write(preferences.values));
    }

    public override void Clear()
    {
        SafeInvoke.Invoke(Save);
        base.Clear();
    }
}
