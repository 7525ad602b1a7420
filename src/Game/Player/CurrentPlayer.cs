using Quenvar.Lirra.Campaign;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>The player who is signed in, from anywhere in the game. Apart from <see cref="Exists"/>, all of it needs one.</summary>
public static class CurrentPlayer
{
    public static bool Exists => PlayerManager.HasInstance && PlayerManager.Instance.CurrentPlayer != null;
    public static Player Player => PlayerManager.Instance.CurrentPlayer!;

    public static PlayerData Data => Player.Data;
    public static LirraUser Profile => Data.User;
    public static CardManager CardManager => Player.CardManager;
    public static EquipmentManager EquipmentManager => Player.EquipmentManager;
    public static PresetManager PresetManager => Player.PresetManager;
    public static EquipmentSkinManager EquipmentSkinManager => Player.EquipmentSkinManager;
    public static UserSegmentManager UserSegmentManager => Player.UserSegmentManager;
    public static SeenItems SeenItems => Player.SeenItems;
    public static CampaignManager CampaignManager => Player.CampaignManager;

    public static bool IsSocialLoggedIn => Exists && Profile.IsSocialLoggedIn();
    public static bool IsReadyForClanActivity => Profile.Level >= GameData.Current.GameConfigLive.ClanUnlockLevel;
    public static bool IsPVPUnlocked => Profile.Level >= GameData.Current.GameConfig.PVPUnlockLevel;

    public static bool IsEnoughCurrency(long targetAmount, CurrencyID currency) => Profile.GetCurrency(currency) >= targetAmount;

    /// <summary>Replaces the profile, when it did not come with a reply that does so itself.</summary>
    public static void UpdatePlayerProfile(LirraUser user)
    {
        Data.User = user;
        Data.RaiseUserDataChanged();
    }

    /// <summary>
    /// Sends a request. On success the player's records are updated, and their listeners notified, before the callback runs.
    /// </summary>
    public static void Send<T>(GameRequest<T> request, Action<Response<T>>? answered = null) where T : class
    {
        var data = Data;
        BackendService.Instance.SendRequest(request, response =>
        {
            // A restart removes the player at once, but the connection and the listening screens only at the end of the frame.
            if (GameRestart.IsRestarting)
                return;
            if (response.IsSuccess)
            {
                (request as IPlayerChange)?.Apply(data);
                (response.ModelData as PlayerResponse)?.Apply(data, GameData.Current);
            }
            answered?.Invoke(response);
        });
    }
}
