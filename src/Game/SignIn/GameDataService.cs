using Quenvar.Json;

namespace Quenvar.Lirra.SignIn;

/// <summary>
/// Loads the game data: from the copy on this machine if the server has the same version, else from the server. The copy is
/// encrypted with keys that come with the player's document, so it can be read only after that.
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

    /// <summary>Identifies the document in error reports.</summary>
    public string DataHash { get; private set; } = "";

    /// <summary>For use when the player is removed from this machine: the copy is encrypted with his key.</summary>
    internal static void DeleteCache() => FileWrapper.Delete(CachePath);

    /// <summary>Starts the download at once if there is no copy on this machine.</summary>
    internal void SetupGameData()
    {
        if (!File.Exists(file))
            Download(() => { });
    }

    /// <summary>Called when the player is known. An earlier download has ended before the reply with the version arrives.</summary>
    internal void Continue(PlayerCrypt crypt)
    {
        var key = Encryption.FromBase64ToByte(crypt.Key);
        var iv = Encryption.FromBase64ToByte(crypt.IV);
        var world = World.Current;
        var reading = Task.Run(() => ReadCopy(key, iv));
        BackendService.Instance.SendRequest(new GetDataVersionRequest(), response =>
        {
            if (!response.IsSuccess)
                Fail(response);
            else if (data != null)
                Finish(key, iv);
            else
                reading.ContinueWith(
                    copy => world.Post(() => Use(copy.Result, response.ModelData.Version, key, iv)), TaskScheduler.Default);
        });
    }

    /// <summary>A copy of another version is used only when the server's own document is damaged.</summary>
    void Use(Document? copy, string version, byte[] key, byte[] iv)
    {
        if (copy?.Data.Version == version)
        {
            Set(copy);
            Finish(key, iv);
            return;
        }
        Download(() =>
        {
            if (data == null && copy != null)
                Set(copy);
            if (data == null)
                failed("title/game-data-damaged".Get());
            else
                Finish(key, iv);
        });
    }

    /// <summary>A damaged document is reported and changes nothing.</summary>
    void Download(Action next) => BackendService.Instance.SendRequest(new GetGameDataRequest(), response =>
    {
        if (!response.IsSuccess)
        {
            Fail(response);
            return;
        }
        if (response.ModelData != null)
        {
            downloaded = response.Raw;
            Set(new(response.ModelData, Encryption.CheckSum(downloaded)));
        }
        next();
    });

    /// <summary>A refusal carries the key of its reason.</summary>
    void Fail(Response response) => failed(response.ExceptionMessage.Get(response.ExceptionMessage));

    /// <summary>Reads the copy; too slow for the thread that draws. Null when it is damaged or another player's.</summary>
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
            // Only a warning, since this happens after every change of player on this machine.
            EngineLog.Warning($"Decrypt Failed: {failure.Message}");
            return null;
        }
    }

    void Set(Document document)
    {
        data = document.Data;
        DataHash = document.Hash;
        found(document.Data);
    }

    /// <summary>Saves a download first, on another thread.</summary>
    void Finish(byte[] key, byte[] iv)
    {
        if (downloaded == "")
        {
            done();
            return;
        }
        var world = World.Current;
        var text = downloaded;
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
