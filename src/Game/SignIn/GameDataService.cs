using System.Security.Cryptography;
using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Lirra.SignIn;

/// <summary>
/// Brings the game data: from this machine while the server has no other version, else from the server. The copy is
/// ciphered with keys that come with the player, so it can be read only after he is known.
/// </summary>
public sealed class GameDataService
{
    const string dataPath = "LocalGameData/GameData";

    readonly Action<GameData> found;
    readonly Action done;
    readonly Action<string> failed;
    GameData? data;

    /// <summary>The text of a download that is not on the disk yet.</summary>
    string downloaded = "";

    internal GameDataService(Action<GameData> found, Action done, Action<string> failed)
    {
        this.found = found;
        this.done = done;
        this.failed = failed;
    }

    public string DataVersion => data?.Version ?? "";

    /// <summary>Tells documents apart in error reports.</summary>
    public string DataHash { get; private set; } = "";

    /// <summary>Without a copy there is nothing to wait for.</summary>
    internal void SetupGameData()
    {
        if (!FileWrapper.IsExist(dataPath))
            Download(() => { });
    }

    /// <summary>The player is known. A download that was begun before him has ended by the time the version is told.</summary>
    internal void Continue(PlayerCrypt crypt) => BackendService.Instance.SendRequest(new GetDataVersionRequest(), response =>
    {
        var (key, iv) = (Convert.FromBase64String(crypt.Key), Convert.FromBase64String(crypt.IV));
        if (!response.IsSuccess)
            failed(response.ExceptionMessage);
        else if (data != null || TryRead(response.ModelData.Version, key, iv))
            Finish(key, iv);
        else
            Download(() => Finish(key, iv));
    });

    void Download(Action next) => BackendService.Instance.SendRequest(new GetGameDataRequest(), response =>
    {
        if (!response.IsSuccess)
        {
            failed(response.ExceptionMessage);
            return;
        }
        downloaded = response.Raw;
        Set(response.ModelData, downloaded);
        next();
    });

    /// <summary>A copy of another version, player or time is as good as none.</summary>
    bool TryRead(string version, byte[] key, byte[] iv)
    {
        try
        {
            if (!FileWrapper.IsExist(dataPath))
                return false;
            var text = Encryption.DecryptStringFromBytes(FileWrapper.LoadAsByteArray(dataPath), key, iv);
            if (!text.Contains(version, StringComparison.Ordinal) || JsonText.Read<GameData>(text) is not { } cached || cached.Version != version)
                return false;
            Set(cached, text);
            return true;
        }
        catch (Exception failure) when (failure is CryptographicException or JsonException or IOException)
        {
            QVLogger.LogError(LogChannel.Authentication, $"Decrypt Failed: {failure.Message}");
            return false;
        }
    }

    void Set(GameData newData, string text)
    {
        data = newData;
        DataHash = Encryption.CheckSum(text);
        found(newData);
    }

    void Finish(byte[] key, byte[] iv)
    {
        try
        {
            if (downloaded != "")
                FileWrapper.Save(dataPath, Encryption.EncryptStringToBytes(downloaded, key, iv));
            downloaded = "";
        }
        catch (IOException failure)
        {
            failed(failure.Message);
            return;
        }
        done();
    }
}
