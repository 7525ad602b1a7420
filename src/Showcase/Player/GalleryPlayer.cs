using Quenvar.Json;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Signs a made-up player in on a server that lives as long as the gallery entry.</summary>
sealed class GalleryPlayer : Singleton<GalleryPlayer>
{
    readonly LocalServer server = Sandbox.StartServer(Session.Current.DataFolder);

    /// <summary>For entries that need other players, or another day.</summary>
    public static LocalServer Server => Instance.server;

    /// <summary>The player and the game data are there when this returns; requests are answered a few frames later.</summary>
    /// <param name="change">Changes the account on the server first.</param>
    public static void SignIn(Life life = Life.Rich, Action<Account>? change = null)
    {
        var file = Server.AddPlayer(life, change);
        var signIn = new GetUserRequest(file.Secret, null) { PlayerID = file.PlayerID };
        var caller = new Caller(_ => { });
        var player = Server.Call(signIn, caller);
        Server.SignOut(caller);
        file.Write();
        player.Utils.Secret = file.Secret;
        UseServerTexts();
        SoundLibrary.Instance.Open();
        Connect(signIn);
        PlayerManager.Instance.Init();
        GameAuthentication.Instance.SetData(player, JsonText.Read<GameData>(Server.Content.Json)!);
    }

    static void UseServerTexts()
    {
        var texts = LocalizationManager.Instance;
        foreach (var (key, text) in Server.Content.GetTexts(texts.CurrentLanguageCode).Table)
            texts.SetLocalizationValue(key, text);
    }

    /// <summary>Requests keep their order, so whatever the entry asks comes after the sign-in.</summary>
    static void Connect(GetUserRequest signIn)
    {
        var (backend, config) = (BackendService.Instance, Server.GetConfig("127.0.0.1"));
        Session.Current.RemoteConfigURL = Server.RemoteConfigURL;
        backend.AddConnection(config.GameServer!);
        backend.AddConnection(config.ChatServer!);
        backend.TimeManager.UpdateServerTime(Server.Clock.Milliseconds);
        backend.PlayerID = signIn.PlayerID;
        backend.Connect(ConnectionType.GameServer);
        backend.SendRequest(signIn,
            reply => Check.That(reply.IsSuccess, $"The gallery's player is not signed in: {reply.ExceptionMessage}"));
    }

    public override void Clear()
    {
        server.Dispose();
        base.Clear();
    }
}
