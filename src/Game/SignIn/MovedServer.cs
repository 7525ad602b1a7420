using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Quenvar.Lirra.SignIn;

/// <summary>
/// Goes on with the player of a joined server whom this machine knows by another address, or as its own. Without "--connect", tells a
/// new player which joined server has his fighter.
/// </summary>
public static class MovedServer
{
    /// <summary>The folder that holds a data folder for each joined server, named "HOST-PORT".</summary>
    public const string JoinedFolder = "joined";

    const string SecretsFolder = "secrets";

    // The preferences name the version of the texts, so both are copied.
    static readonly string[] files = ["languageData.json", "localPreset", "preferences.json"];
    static readonly string[] accounts = ["Socialnet-account", "AccountSignIn-account"];

    /// <summary>
    /// Asks a new server whether it knows a player of another address. If it proves that, he has to confirm that it is the same server: a
    /// foreign one could have got the proof from there, and would receive his secret. The game then restarts with his files.
    /// </summary>
    public static IEnumerator FindPlayer()
    {
        // Accounts outlive the player file: with one, somebody has signed out here.
        if (new DirectoryInfo(Session.Current.DataFolder).Parent is not { Name: JoinedFolder } joined
            || DirectoryWrapper.IsExist($"{SecretsFolder}/"))
            yield break;
        // A host may join his own server by its name. His player lies outside the joined ones.
        var home = joined.Parent!;
        foreach (var (folder, player) in FindPlayers(joined.GetDirectories().Append(home)).DistinctBy(other => other.Player.PlayerID))
        {
            var request = new RecognisePlayerRequest(RandomNumberGenerator.GetHexString(32)) { PlayerID = player.PlayerID };
            Response<string[]>? response = null;
            BackendService.Instance.SendRequest(request, reply => response = reply);
            yield return Wait.Until(() => response != null);
            if (!response!.IsSuccess || !response.ModelData.Contains(request.Prove(AccountSecret.Hash(player.Secret))))
                continue;
            var isSame = false;
            var host = folder == home ? Environment.MachineName : GetHost(folder);
            yield return new WaitDialogClosed(LirraDialogHelper.ShowConfirmation(
                "title/moved-server/title".Get(), "title/moved-server/message".Format(host),
                isYes => isSame = isYes, "title/moved-server/go-on".Get(), "title/moved-server/begin-anew".Get()));
            if (!isSame)
                continue;
            TakeFiles(folder.FullName, player);
            GameRestart.RestartGame();
            yield return Wait.Until(() => false);
        }
    }

    /// <summary>Tells a player who has no character on his own server yet which joined server he has played on.</summary>
    public static IEnumerator TellOfJoined()
    {
        var joined = new DirectoryInfo(Path.Combine(Session.Current.DataFolder, JoinedFolder));
        if (!CurrentPlayer.Profile.CharacterCreated && joined.Exists
            && FindPlayers(joined.GetDirectories()).FirstOrDefault() is ({ } last, _))
            yield return new WaitDialogClosed(LirraDialogHelper.ShowMessage(
                "title/joined-server/title".Get(), "title/joined-server/message".Format(GetHost(last))));
    }

    /// <summary>The players in these data folders; the last one who played comes first.</summary>
    static IEnumerable<(DirectoryInfo Folder, PlayerFile Player)> FindPlayers(IEnumerable<DirectoryInfo> folders) =>
        from folder in folders
        orderby folder.LastWriteTimeUtc descending
        let player = SafeInvoke.InvokeWithResult(() => PlayerFile.ReadIn(folder.FullName), null)
        where player != null
        select (folder, player);

    static string GetHost(DirectoryInfo joined) => Regex.Replace(joined.Name, @"-\d+$", "");

    static void TakeFiles(string folder, PlayerFile player)
    {
        // Otherwise the restart would write the present ones over the copy.
        Preferences.Instance.Clear();
        foreach (var file in files.Where(file => FileWrapper.IsExist(Path.Combine(folder, file))))
            FileWrapper.Save(file, FileWrapper.LoadAsByteArray(Path.Combine(folder, file)));
        var secrets = new Secrets(Path.Combine(folder, SecretsFolder));
        foreach (var account in accounts.Where(secrets.Has))
            new Secrets(DirectoryWrapper.GetAbsolutePath(SecretsFolder)).Get(account, () => secrets.Get(account));
        // Last, so that after a failure the next start asks again, or signs in by the account.
        player.Write();
    }
}
