namespace Quenvar.Localization;

/// <summary>Files that exist once for each language, in a folder named after it.</summary>
public static class PathHelper
{
    const string DefaultLanguageCode = "en";

    public static string GetPathByCurrentLanguage(string filePath, string fileName) =>
        Combine(filePath, LocalizationManager.Instance.CurrentLanguageCode, fileName);

    public static string GetDefaultPath(string filePath, string fileName) => Combine(filePath, DefaultLanguageCode, fileName);

    static string Combine(string filePath, string languageCode, string fileName) =>
        filePath.Length == 0 || fileName.Length == 0 ? "" : Path.Combine(filePath, languageCode, fileName);
}
