using System.Net;

namespace Quenvar.Lirra.Server;

sealed class RegisterUserAction : OpenAction<RegisterUserRequest, PlayerData>
{
    const int MaxRegionLength = 16;

    /// <summary>Allows a whole household to register at once, and a load test on the server's own machine.</summary>
    readonly Throttle guests = new(20, TimeSpan.FromSeconds(30)), ownMachine = new(600, TimeSpan.FromSeconds(1));

    protected override PlayerData Answer(RegisterUserRequest request, Caller caller)
    {
        // The region is stored for ever and sent to every opponent.
        if (request.Region.Length > MaxRegionLength)
            throw new Refused(ErrorCode.BadRequest);
        var throttle = IPAddress.IsLoopback(caller.Address) ? ownMachine : guests;
        throttle.Require(caller.Address, Now);
        throttle.Spend(caller.Address, Now);
        var secret = AccountSecret.Make();
        var account = new Account { SecretHashes = { AccountSecret.Hash(secret) } };
        var key = Encryption.GenerateEncryptKey(out var iv);
        account.Data.Utils.Crypt = new() { Key = Encryption.ToBase64(key), IV = Encryption.ToBase64(iv) };
        account.Data.User = new()
        {
            PlayerId = Guid.NewGuid().ToString("N"), Region = request.Region, CreatedDate = Now,
        };
        NewPlayer.Equip(account.Data, GameData, Now);
        account.Data.User.ReferralCode = ReferralCode.Make(Documents, account.ID);
        if (!string.IsNullOrEmpty(request.PublisherID))
            Documents.Link(request.PublisherID, request.Secret, account);
        Documents.Add(account.ID, account);
        Report(Server.Features.CatchUp(account), new PlayerRegistered());
        Server.SignIn(account, caller);
        return account.Data.With(new() { Crypt = account.Data.Utils.Crypt, Secret = secret });
    }
}

sealed class GetUserAction : OpenAction<GetUserRequest, PlayerData>
{
    const int MaxDevices = 10;

    protected override PlayerData Answer(GetUserRequest request, Caller caller)
    {
        var account = Documents.Open(request.PlayerID, request.PublisherID, request.Secret);
        if (Server.FindCaller(account.ID) is { } other && other != caller)
            throw new Refused(ErrorCode.DoubleLogin, "refused/signed-in-elsewhere");
        account.Data.RemoveUnknown(GameData);
        Server.SignIn(account, caller);
        if (!string.IsNullOrEmpty(request.PlayerID))
            return account.Data;
        // A player who signed in with a social account gets a secret of his own for the next sign-in.
        var secret = AccountSecret.Make();
        account.SecretHashes = [.. account.SecretHashes.TakeLast(MaxDevices - 1), AccountSecret.Hash(secret)];
        return account.Data.With(new() { Crypt = account.Data.Utils.Crypt, Secret = secret });
    }
}

sealed class RecognisePlayerAction : OpenAction<RecognisePlayerRequest, string[]>
{
    protected override string[] Answer(RecognisePlayerRequest request, Caller caller) =>
        [.. Documents.Find<Account>(request.PlayerID ?? "")?.SecretHashes.Select(request.Prove) ?? []];
}

sealed class ForceLogoutAction : OpenAction<ForceLogoutRequest, NoData>
{
    protected override NoData Answer(ForceLogoutRequest request, Caller caller)
    {
        var account = Documents.Open(request.PlayerID, request.PublisherID, request.Secret);
        Server.Push(account.ID, ForceLogoutRequest.Event, new NoData());
        Server.SignOut(account.ID);
        return new();
    }
}
