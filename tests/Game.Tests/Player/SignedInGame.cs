using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

static class SignedInGame
{
    /// <summary>Connects and signs in the way the game does.</summary>
    public static TestGame SignIn(this TestGame game)
    {
        game.Connect();
        return game.Authenticate();
    }

    /// <summary>The same as a made-up player.</summary>
    public static TestGame SignIn(this TestGame game, Life life, Action<Account>? change = null)
    {
        game.Server.AddPlayer(life, change).Write();
        return game.SignIn();
    }

    /// <summary>The player's data as the server has stored it.</summary>
    public static PlayerData GetStored(this TestGame game)
    {
        var id = CurrentPlayer.Profile.PlayerId;
        return game.Server.Run(documents => documents.Find<Account>(id)!.Data);
    }

    public static TestGame Authenticate(this TestGame game)
    {
        (bool IsSuccess, string Problem)? result = null;
        PlayerManager.Instance.Init();
        GameAuthentication.Instance.Authenticate((isSuccess, problem) => result = (isSuccess, problem));
        game.Until(() => result != null, 60);
        Assert.Equal((true, ""), result);
        return game;
    }
}
