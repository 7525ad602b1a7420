using Quenvar.Build;

namespace Quenvar.Lirra.Dialogs;

/// <summary>Lets the player choose a country; his own is listed first.</summary>
public sealed class CountryChooseDialog : LirraDialog
{
    [Element] TextField searchField = null!;
    [Element] VirtualList<GameDataCountry> countries = null!;
    [Element] Button okButton = null!;
    [Element] Button backButton = null!;
    GameDataCountry[] all = [];

    public event Action<GameDataCountry>? CountrySelected;

    public GameDataCountry? Selected { get; private set; }

    /// <param name="chosen">Selected at first, if it is in the list.</param>
    /// <param name="allowAnyCountry">Offers "any country" as well, for a search.</param>
    public void Init(GameDataCountry? chosen, bool allowAnyCountry)
    {
        var own = QVLocationService.Instance.GeoData?.CountryCode;
        GameDataCountry[] any = allowAnyCountry
            ? [new() { CountryCode = GameDataCountry.AnyCountryCode, Country = "common/misc/any-country".Get() }] : [];
        var offered = GameData.Current.Countries.Where(country => GameEnvironment.IsOffered(country.CountryCode));
        all = [.. any, .. offered.OrderByDescending(country => country.CountryCode == own)];
        Selected = Array.Find(all, country => country.CountryCode == chosen?.CountryCode) ?? all.FirstOrDefault();
        Search("");
    }

    protected override void OnWake()
    {
        base.OnWake();
        searchField.Changed += Search;
        searchField.Submitted += _ =>
        {
            if (!okButton.Interactable && countries.Items.Count > 0)
                Select(countries.Items[0]);
        };
        countries.RowClicked += Select;
        backButton.Clicked += OnBackButton;
        okButton.Clicked += () =>
        {
            CountrySelected?.Invoke(Selected!);
            Close();
        };
    }

    void Select(GameDataCountry country)
    {
        Selected = country;
        countries.Refresh();
        okButton.Interactable = true;
    }

    /// <summary>Only a country that the search has left can be confirmed.</summary>
    void Search(string text)
    {
        countries.Items = [.. all.Where(country => GetName(country).Contains(text.Trim(), StringComparison.OrdinalIgnoreCase))];
        okButton.Interactable = countries.Items.Contains(Selected);
    }

    /// <summary>The name that the list shows.</summary>
    internal static string GetName(GameDataCountry country) =>
        country.LocalizationName.Length > 0 ? country.LocalizationName.Get() : country.Country;
}

/// <summary>One country of the list.</summary>
public sealed class CountryChooseDialogItem : ListRow<GameDataCountry>
{
    [Element] Label label = null!;

    protected override void OnShown(GameDataCountry country)
    {
        label.Text = CountryChooseDialog.GetName(country);
        Get<Toggle>()!.SetWithoutReport(Object.GetInParents<CountryChooseDialog>()?.Selected == country);
    }
}
