namespace Quenvar.Lirra.Texts;

/// <summary>Lets the game read its texts from the server, once it is connected.</summary>
public static class ServerTexts
{
    public static void Use() => LocalizationManager.Instance.Source = (language, cachedVersion, answer) =>
        BackendService.Instance.SendRequest(new GetLocalizationRequest(language, cachedVersion), response =>
        {
            var data = response.IsSuccess ? response.ModelData : null;
            answer(data == null ? null : new(data.LocalizationVersion, data.HasUpdate, data.Localization), response.ExceptionMessage);
        });
}
