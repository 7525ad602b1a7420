namespace Quenvar.Build;

/// <summary>What one build of the game is made for. Another market changes this class alone.</summary>
public static class GameEnvironment
{
    /// <summary>Stands for "{environment}" in addresses.</summary>
    public const string Value = "live";
    public const string Region = "Tamsel";
    public const string PublisherName = "tamsel";
    public const string CreditVideo = "Credits_TAMSEL.mp4";
    public const string SplashImage = "LogoSplashScreen_TAMSEL.png";
    public const string DateFormat = "yyyy/MM/dd";

    /// <summary>Countries that are offered nowhere.</summary>
    static readonly string[] countryFilter = ["TH"];

    public static bool IsOffered(string countryCode) => !countryFilter.Contains(countryCode);
}
