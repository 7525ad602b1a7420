namespace Quenvar.Lirra.Clans;

/// <summary>The names, icons and colours of roles, clan types and locations.</summary>
public static class ClanLocalizationLookupHelper
{
    /// <summary>By role: the word in its text keys, and the names of its icon and colour in the style.</summary>
    static readonly (string Key, string Symbol, string Color)[] roles =
    [
        ("leader", "crown", "gold"), ("co-leader", "shield", "steel100"),
        ("elder", "star", "textSecondary"), ("member", "user", "textSecondary"),
    ];

    extension(Role role)
    {
        public string GetName() => $"clans/common/role/{roles[(int)role].Key}".Get();
        public string GetDescription() => $"clans/clan-role-popup/{roles[(int)role].Key}-description".Get();

        /// <summary>Shows the role's icon and name in its colour.</summary>
        public void ShowIn(Icon icon, Label label)
        {
            icon.Symbol = roles[(int)role].Symbol;
            label.Text = role.GetName();
            icon.Color = label.Color = World.Current.Screen.Painter.FindColor(roles[(int)role].Color);
        }
    }

    public static string GetName(this ClanType type) => (type switch
    {
        ClanType.Open => "clans/common/type/open",
        ClanType.Request => "clans/common/type/request",
        ClanType.Closed => "clans/common/type/closed",
        _ => "common/misc/any",
    }).Get();

    public static string GetLocationName(string countryCode) => countryCode switch
    {
        GameDataCountry.InternationalCode => "common/misc/international".Get(),
        GameDataCountry.AnyCountryCode => "common/misc/any-country".Get(),
        _ => GameData.Current.GetGameDataCountry(countryCode)?.LocalizationName.Get() ?? countryCode,
    };
}
