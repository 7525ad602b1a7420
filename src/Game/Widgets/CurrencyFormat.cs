using System.Globalization;

namespace Quenvar.Lirra.Widgets;

/// <summary>How numbers, currencies and durations look everywhere.</summary>
public static class CurrencyFormat
{
    /// <summary>The number format of the game's language, whatever the system's is.</summary>
    public static CultureInfo Culture => CultureInfo.GetCultureInfo(LocalizationManager.Instance.CurrentLanguageCode);

    public static string ToText(this int amount) => ((long)amount).ToText();

    /// <summary>In the two biggest units: "2h 14m".</summary>
    public static string ToText(this TimeSpan duration) => TimeFormat.Format(duration, TimeFormat.Component.Auto, 2);

    extension(long amount)
    {
        /// <summary>With separators for the thousands.</summary>
        public string ToText() => amount.ToString("#,##0", Culture);

        /// <summary>The range from this amount to another one.</summary>
        public string ToRange(long max, string separator = "-") => Culture.ToRange(amount.ToText(), max.ToText(), separator);

        /// <summary>The same for something that grew or shrank.</summary>
        public string ToChange() => amount.ToString("+#,##0;\u2212#,##0;0", Culture);
    }

    extension(CurrencyID currency)
    {
        /// <summary>The name of its icon in the style.</summary>
        public string Symbol =>
            currency == CurrencyID.HardCurrency ? "hardCurrency"
            : currency == CurrencyID.OverchargeCurrency ? "overchargeCurrency"
            : currency == CurrencyID.CampaignEnergy ? "campaignEnergy"
            : "softCurrency";
    }
}
