namespace Quenvar.Lirra.Clans;

/// <summary>Chooses a location, a clan type and a required rating: as the filters of a search, or as a clan's settings.</summary>
public sealed class ClanTermsPanel : Component
{
    const int RatingStep = 500;

    [Element] Button browseLocationButton = null!;
    [Element] OptionSwitch typeSwitch = null!;
    [Element] OptionSwitch ratingSwitch = null!;
    ClanType[] types = [];

    public string Country { get; private set; } = "";
    public ClanType Type => types[typeSwitch.Index];

    /// <summary>0 for any.</summary>
    public long Rating { get; private set; }

    /// <param name="allowsAny">Also offers any country and any type, for a search.</param>
    public void Init(string country, ClanType type, long rating, bool allowsAny)
    {
        types = [ClanType.Open, ClanType.Request, ClanType.Closed, .. allowsAny ? [ClanType.Any] : Array.Empty<ClanType>()];
        typeSwitch.Options = [.. types.Select(one => one.GetName())];
        typeSwitch.Index = Array.IndexOf(types, type);
        SetCountry(country);
        SetRating(rating);
    }

    protected override void OnWake()
    {
        ratingSwitch.Stepped += step => SetRating(Math.Max(0, Rating + step * RatingStep));
        browseLocationButton.Clicked += () => DialogManager.Show<CountryChooseDialog>(dialog =>
        {
            dialog.Init(new() { CountryCode = Country }, allowAnyCountry: types.Contains(ClanType.Any));
            dialog.CountrySelected += country => SetCountry(country.CountryCode);
        });
    }

    void SetCountry(string code)
    {
        Country = code;
        browseLocationButton.Text = ClanLocalizationLookupHelper.GetLocationName(code);
    }

    void SetRating(long rating)
    {
        Rating = rating;
        ratingSwitch.Options = [rating == 0 ? "common/misc/any".Get() : rating.ToText()];
    }
}
