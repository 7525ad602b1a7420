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
    const string CachePath = "LocalGameData/GameData";

    readonly string file = DirectoryWrapper.GetAbsolutePath(CachePath);
    readonly Action<GameData> found;
    readonly Action done;
    readonly Action<string> failed;
    GameData? data;

    sealed record Document(GameData Data, string Hash);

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

    /// <summary>The cache is ciphered with one player's key, so it goes with him.</summary>
    internal static void DeleteCache() => FileWrapper.Delete(CachePath);

    /// <summary>Without a copy there is nothing to wait for.</summary>
    internal void SetupGameData()
    {
        if (!File.Exists(file))
            Download(() => { });
    }

    /// <summary>The player is known. A download that was begun before him has ended by the time the version is told.</summary>
    internal void Continue(PlayerCrypt crypt)
    {
        var (key, iv) = (Convert.FromBase64String(crypt.Key), Convert.FromBase64String(crypt.IV));
        var (world, reading) = (World.Current, Task.Run(() => ReadCopy(key, iv)));
        BackendService.Instance.SendRequest(new GetDataVersionRequest(), response =>
        {
            if (!response.IsSuccess)
                failed(response.ExceptionMessage);
            else if (data != null)
                Finish(key, iv);
            else
                reading.ContinueWith(copy => world.Post(() => Use(copy.Result, response.ModelData.Version, key, iv)), TaskScheduler.Default);
        });
    }

    /// <summary>A copy of another version serves only when the server's own document is damaged.</summary>
    void Use(Document? copy, string version, byte[] key, byte[] iv)
    {
        if (copy?.Data.Version == version)
            Take(copy);
        else
            Download(() => Take(data == null ? copy : null));

        void Take(Document? kept)
        {
            if (kept != null)
                Set(kept);
            if (data == null)
                failed("title/game-data-damaged".Get());
            else
                Finish(key, iv);
        }
    }

    /// <summary>A damaged document is reported and changes nothing.</summary>
    void Download(Action next) => BackendService.Instance.SendRequest(new GetGameDataRequest(), response =>
    {
        if (!response.IsSuccess)
        {
            failed(response.ExceptionMessage.Get(response.ExceptionMessage));
            return;
        }
        if (response.ModelData != null)
        {
            downloaded = response.Raw;
            Set(new(response.ModelData, Encryption.CheckSum(downloaded)));
        }
        next();
    });

    /// <summary>Half a megabyte to decipher and to read: not for the thread that draws. Nothing when it is damaged or another player's.</summary>
    Document? ReadCopy(byte[] key, byte[] iv)
    {
        try
        {
            if (!File.Exists(file))
                return null;
            var text = Encryption.DecryptStringFromBytes(File.ReadAllBytes(file), key, iv);
            return JsonText.Read<GameData>(text) is { } copy ? new(copy, Encryption.CheckSum(text)) : null;
        }
        catch (Exception failure)
        {
            // Every change of player on this machine comes by here.
            EngineLog.Warning($"Decrypt Failed: {failure.Message}");
            return null;
        }
    }

    void Set(Document document)
    {
        (data, DataHash) = (document.Data, document.Hash);
        found(document.Data);
    }

    /// <summary>A download is kept first, on another thread: the disk takes its time.</summary>
    void Finish(byte[] key, byte[] iv)
    {
        if (downloaded == "")
        {
            done();
            return;
        }
        var (world, text) = (World.Current, downloaded);
        downloaded = "";
        Task.Run(() => FileWrapper.Save(file, Encryption.EncryptStringToBytes(text, key, iv))).ContinueWith(saving => world.Post(() =>
        {
            if (saving.Exception is { } failure)
                failed("title/disk-failed".Format(failure.GetBaseException().Message));
            else
                done();
        }), TaskScheduler.Default);
    }
}
