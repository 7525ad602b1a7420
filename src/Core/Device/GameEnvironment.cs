namespace Quenvar.Build;

/// <summary>The settings of a market's build. A build for another market changes only this class.</summary>
public static class GameEnvironment
{
    /// <summary>Stands for "{environment}" in addresses.</summary>
    public const string Value = "live";
    public const string Region = "Tamsel";
    public const string PublisherName = "tamsel";
    public const string CreditVideo = "Credits_TAMSEL.mp4";
    public const string SplashImage = "LogoSplashScreen_TAMSEL.png";
    public const string DateFormat = "yyyy/MM/dd";

    /// <summary>Whether clans can be searched by country.</summary>
    public const bool ClanCountryBrowse = true;

    /// <summary>Whether the terms link to the page about personal information.</summary>
    public const bool TermPersonalInfo = true;

    /// <summary>Takes the place of the server's default language, unless it is empty.</summary>
    public const string DefaultLanguageCodeFromDirective = "";

    /// <summary>True offers every country but those of the filter, false only those.</summary>
    const bool CountryFilterExclude = true;

    static readonly string[] countryFilter = ["TH"];

    public static bool IsOffered(string countryCode) => countryFilter.Contains(countryCode) != CountryFilterExclude;
}
