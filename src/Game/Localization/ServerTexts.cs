namespace Quenvar.Lirra.Texts;

/// <summary>Lets the game read its texts from the server, once it is connected.</summary>
public static class ServerTexts
{
    public static void Use() => LocalizationManager.Instance.Source = (language, cachedVersion, answer) =>
        BackendService.Instance.SendRequest(new GetLocalizationRequest(language, cachedVersion), response => answer(
            response.IsSuccess ? new(response.ModelData.LocalizationVersion, response.ModelData.HasUpdate, response.ModelData.Localization) : null,
            response.ExceptionMessage));
}
