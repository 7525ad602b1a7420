using Quenvar.Json;

namespace Quenvar.Lirra.Analytics;

/// <summary>What was last reported of a player, so that a later run can tell what has changed.</summary>
public sealed class CacheData
{
    public string PlayerID { get; init; } = "";
    public int Level { get; set; }
    public int NPCWeaponMasterXP { get; set; }
    public int NPCBlacksmithXP { get; set; }
    public Dictionary<string, int> EmotePreviewCountDict { get; init; } = [];
}

/// <summary>Keeps the <see cref="CacheData"/> of the last player on this machine.</summary>
public sealed class LirraAnalyticsCache : Singleton<LirraAnalyticsCache>
{
    const string CacheFile = "analytic_cache";

    public CacheData Data { get; private set; } = FileWrapper.LoadJson<CacheData>(CacheFile);

    public bool IsCacheValid() => Data.PlayerID == CurrentPlayer.Profile.PlayerId;

    public void NewCache()
    {
        var user = CurrentPlayer.Profile;
        Data = new()
        {
            PlayerID = user.PlayerId, Level = user.Level,
            NPCWeaponMasterXP = user.WeaponMasterNpcXp, NPCBlacksmithXP = user.BlacksmithNpcXp,
        };
        Save();
    }

    public void Save() => FileWrapper.TrySave(CacheFile, JsonText.Write(Data), flushToDisk: false);

    public int GetEmotePreviewCount(string emoteID) => Data.EmotePreviewCountDict.GetValueOrDefault(emoteID);

    public void IncreaseEmotePreviewCount(string emoteID)
    {
        Data.EmotePreviewCountDict[emoteID] = GetEmotePreviewCount(emoteID) + 1;
        Save();
    }
}
