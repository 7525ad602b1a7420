using Quenvar.Social;

namespace Quenvar.Lirra.SignIn;

/// <summary>
/// Signs in the player of this machine's file, or else the one of a social account. Without either it registers a new
/// player.
/// </summary>
public sealed class PlayerDataService
{
    internal const string BundleID = "lirra";

    readonly Action<PlayerData> found;
    readonly Action<string> failed;
    readonly List<ISocialMediaPlatform> customSocialPlatforms = [];
    IDisposable? forceLogout;
    string secret = "";

    internal PlayerDataService(Action<PlayerData> found, Action<string> failed)
    {
        this.found = found;
        this.failed = failed;
    }

    /// <summary>The player signed in on another machine.</summary>
    public event Action? ServerForceLogout;

    /// <summary>The response that made the last attempt fail.</summary>
    public Response? LastErrorResponse { get; private set; }

    /// <summary>The player was registered in this run.</summary>
    public bool IsNewPlayer { get; private set; }

    static ISocialMediaPlatform Social => PlatformManager.Instance.Default;

    /// <summary>Adds an account for the sign-in without a player file. The last one that is logged in is used.</summary>
    public void AddCustomSocialPlatform(ISocialMediaPlatform platform) => customSocialPlatforms.Add(platform);

    internal void SetupPlayerData()
    {
        IsNewPlayer = false;
        // The file of a player whom the server does not know stays until there is a new one.
        var file = LastErrorResponse?.StatusCode == ErrorCode.UnknownPlayer ? null : PlayerFile.Read();
        LastErrorResponse = null;
        forceLogout?.Dispose();
        forceLogout = BackendService.Instance.Listen<NoData>(ForceLogoutRequest.Event, _ => ServerForceLogout?.Invoke());
        if (file != null)
            SignIn(file.PlayerID, null, file.Secret);
        else if (Social.IsLoggedIn
            && customSocialPlatforms.Prepend(Social).Last(platform => platform.IsLoggedIn) is { User: { } user } account)
            SignIn(null, user.ID, account.Secret);
        else
            Register(null, null);
    }

    /// <param name="unknown">The refusal of the player whose former one is tried instead.</param>
    void SignIn(string? playerID, string? socialID, string secret, Response? unknown = null)
    {
        this.secret = secret;
        Send(new GetUserRequest(secret, socialID) { PlayerID = playerID }, SetPlayerData, response =>
        {
            if (response.StatusCode == ErrorCode.DoubleLogin)
                Send(new ForceLogoutRequest(secret, socialID) { PlayerID = playerID }, _ => SignIn(playerID, socialID, secret, unknown));
            else if (response.StatusCode == ErrorCode.SocialUserNotFound)
                Register(socialID, secret);
            // The present player may belong to another server that has answered at this address.
            else if (response.StatusCode == ErrorCode.UnknownPlayer && unknown == null && PlayerFile.ReadFormer() is { } former)
                SignIn(former.PlayerID, null, former.Secret, response);
            else
                Fail(unknown ?? response);
        });
    }

    void Register(string? socialID, string? socialSecret) => QVLocationService.Instance.GetLocation((place, _) =>
        Send(new RegisterUserRequest(place.CountryCode, BundleID, socialID, socialSecret), player =>
        {
            IsNewPlayer = true;
            SetPlayerData(player);
        }));

    void SetPlayerData(PlayerData player)
    {
        // The server sends a secret only if the player signed in without this machine's own.
        // The chat connection signs in with the same secret.
        player.Utils.Secret ??= secret;
        try
        {
            new PlayerFile(player.User.PlayerId, player.Utils.Secret).Write();
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            failed("title/disk-failed".Format(failure.Message));
            return;
        }
        BackendService.Instance.PlayerID = player.User.PlayerId;
        if (Social.IsLoggedIn)
            Social.LoadFriends();
        found(player);
    }

    void Send<T>(GameRequest<T> request, Action<T> succeeded, Action<Response>? refused = null) where T : class =>
        BackendService.Instance.SendRequest(request, response =>
        {
            if (response.IsSuccess)
                succeeded(response.ModelData);
            else
                (refused ?? Fail)(response);
        });

    void Fail(Response response)
    {
        LastErrorResponse = response;
        failed(response.ExceptionMessage.Get(response.ExceptionMessage));
    }
}
