/*
 * Serves the game data, their version and the texts of a language, and stores the language a
 * player chooses. The data and texts come ready-made from the server's content, so these requests
 * build no reply of their own beyond a version number. Changing the language only saves its code;
 * the texts come through the localization request.
 */
namespace Quenvar.Lirra.Server;

sealed class GetDataVersionAction : OpenAction<GetDataVersionRequest, DataVersionModel>
{
    protected override DataVersionModel Answer(GetDataVersionRequest request, Caller caller) => new() { Version = GameData.Version };
}

sealed class GetGameDataAction : GameAction
{
    internal override Type RequestType => typeof(GetGameDataRequest);
    internal override bool NeedsOnlyContent => true;

    /// <summary>Sends the finished JSON, so that the document is not serialised again for each player.</summary>
    internal override object Run(GameRequest request, Caller caller) => new RawJson(Server.Content.Json);
}

sealed class GetLocalizationAction : GameAction
{
    internal override Type RequestType => typeof(GetLocalizationRequest);
    internal override bool NeedsOnlyContent => true;

    internal override object Run(GameRequest request, Caller caller)
    {
        var asked = (GetLocalizationRequest)request;
        // Checked before GetTexts, which keeps a table for every language it is asked for.
        if (!Server.Languages.Contains(asked.LanguageCode))
            throw new Refused(ErrorCode.NotFound);
        var texts = Server.Content.GetTexts(asked.LanguageCode);
        // When the game's cached version matches, the reply carries the version alone, without the
        // table.
        return asked.CachedVersion == texts.Version ? new GetLocalizationResponse { LocalizationVersion = texts.Version } : texts.Reply;
    }
}

sealed class ChangeUserLanguageAction : GameAction<ChangeUserLanguageRequest>
{
    protected override void Execute(ChangeUserLanguageRequest request, Account player)
    {
        if (!Server.Languages.Contains(request.LanguageCode))
            throw new Refused(ErrorCode.NotFound);
        player.Data.User.LanguageCode = request.LanguageCode;
    }
}
