namespace Quenvar.Lirra.Clans;

/// <summary>A clan's crest on its colour.</summary>
public sealed class ClanBadge : Button
{
    const string NoClanSymbol = "clan/soot";

    [Element] Icon badgeImage = null!;

    /// <summary>Null for a player without a clan.</summary>
    public ClanBadgeData? Data { get; private set; }
    public bool IsChosen { get; set; }

    protected override bool IsSelected => IsChosen;

    public void SetData(ClanBadgeData? data)
    {
        Data = data;
        badgeImage.Symbol = SymbolOf(data);
    }

    public void SetDefaultBadge() => SetData(null);

    /// <summary>The name of a badge's icon in the style, for a plain <see cref="Icon"/>; the empty shield for null.</summary>
    public static string SymbolOf(ClanBadgeData? badge) => badge != null
        && GameData.Current.GetClanBadgesById(badge.BadgeColor) is { } color
        && GameData.Current.GetClanBadgesById(badge.BadgeCrest) is { } crest
        ? $"clan/{color.GetColor()}/{crest.BadgeAsset}" : NoClanSymbol;
}
