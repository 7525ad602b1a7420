namespace Quenvar.Lirra.Server;

sealed class GetDataVersionAction : OpenAction<GetDataVersionRequest, DataVersionModel>
{
    protected override DataVersionModel Answer(GetDataVersionRequest request, Caller caller) => new() { Version = GameData.Version };
}

sealed class GetGameDataAction : GameAction
{
    internal override Type RequestType => typeof(GetGameDataRequest);

    /// <summary>The document goes out as it was made: reading and writing it for each player would only cost time.</summary>
    internal override object Run(GameRequest request, Caller caller) => new RawJson(Server.Content.Json);
}

sealed class GetLocalizationAction : OpenAction<GetLocalizationRequest, GetLocalizationResponse>
{
    protected override GetLocalizationResponse Answer(GetLocalizationRequest request, Caller caller)
    {
        if (!Server.Languages.Contains(request.LanguageCode))
            throw new Refused(ErrorCode.NotFound);
        var (version, table) = Server.Content.GetTexts(request.LanguageCode);
        return request.CachedVersion == version
            ? new() { LocalizationVersion = version }
            : new() { LocalizationVersion = version, HasUpdate = true, Localization = table };
    }
}

sealed class ChangeUserLanguageAction : GameAction<ChangeUserLanguageRequest, NoData>
{
    protected override NoData Answer(ChangeUserLanguageRequest request, Account player)
    {
        if (!Server.Languages.Contains(request.LanguageCode))
            throw new Refused(ErrorCode.NotFound);
        player.Data.User.LanguageCode = request.LanguageCode;
        return new();
    }
}
