namespace Quenvar.DeviceManagement;

/// <summary>Identifies this installation to servers.</summary>
public sealed class DeviceManager : Singleton<DeviceManager>
{
    const string PreferenceKey = "deviceID";

    /// <summary>Made at random on first use and kept: it tells installations apart and nothing about the machine.</summary>
    public string GetDeviceID()
    {
        if (!Preferences.HasKey(PreferenceKey))
        {
            Preferences.SetString(PreferenceKey, Guid.NewGuid().ToString("D"));
            Preferences.Save();
        }
        return Preferences.GetString(PreferenceKey);
    }
}
