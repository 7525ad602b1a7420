using System.Globalization;

namespace Quenvar.Localization;

/// <summary>Percentages and ranges in the way of a language.</summary>
public static class NumberText
{
    const char NoBreakSpace = '\u00A0', Dash = '\u2013';

    extension(CultureInfo language)
    {
        bool IsGerman => language.TwoLetterISOLanguageName == "de";

        /// <summary>"25%", in German with a no-break space.</summary>
        public string ToPercent(string number) => language.IsGerman ? $"{number}{NoBreakSpace}%" : $"{number}%";

        /// <summary>"3-5", in German with a dash; one number where both are equal.</summary>
        public string ToRange(string min, string max, string separator = "-") =>
            min == max ? max : $"{min}{(language.IsGerman ? Dash : separator)}{max}";
    }
}
