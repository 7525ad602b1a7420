namespace Quenvar.DeviceManagement;

/// <summary>Identifies this installation to servers.</summary>
public sealed class DeviceManager : Singleton<DeviceManager>
{
    const string key = "deviceID";

    /// <summary>Made at random on first use and kept: it tells installations apart and nothing about the machine.</summary>
    public string GetDeviceID()
    {
        if (!Preferences.HasKey(key))
        {
            Preferences.SetString(key, Guid.NewGuid().ToString("D"));
            Preferences.Save();
        }
        return Preferences.GetString(key);
    }
}
