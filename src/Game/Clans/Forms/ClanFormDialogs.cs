/*
 * Provides the form for a clan's settings and the two dialogs around it, one that founds a clan
 * and one that edits it. Both dialogs fill the form by setting Data, wire its main button, and
 * read Data back once IsFormValid has passed. Typing refreshes the preview, while the badge is
 * picked in ClanBadgeSelectDialog and kept by the badge control itself.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>The fields of a clan beside a preview of its badge, name and description.</summary>
public sealed class ClanForm : Component
{
    [Element] ClanBadge clanBadge = null!;
    [Element] Label namePreview = null!;
    [Element] Label descriptionPreview = null!;
    [Element] Button browseBadgeButton = null!;

    [Element] public TextField ClanName { get; private set; } = null!;
    [Element] public TextField ClanDescription { get; private set; } = null!;
    [Element] public ClanTermsPanel Terms { get; private set; } = null!;
    [Element] public Button MainButton { get; private set; } = null!;

    /// <summary>The clan as the form has it now.</summary>
    public ClanData Data
    {
        // Built anew from the controls at each read. The texts are trimmed here, so validation and
        // sending see the same trimmed values. The ID is not filled in; the edit dialog passes it
        // separately.
        get => new()
        {
            Name = ClanName.Text.Trim(), Description = ClanDescription.Text.Trim(), Badge = clanBadge.Data!, Country = Terms.Country,
            Type = Terms.Type, PvpRatingRequired = Terms.Rating,
        };
        set
        {
            ClanName.Text = value.Name;
            ClanDescription.Text = value.Description.Get(value.Description);
            ClanDescription.Limit = GameData.Current.GameConfig.ClanDescriptionMaxLength;
            clanBadge.SetData(value.Badge);
            Terms.Init(value.Country, value.Type, value.PvpRatingRequired, allowsAny: false);
            ShowPreview();
        }
    }

    protected override void OnWake()
    {
        ClanName.Changed += _ => ShowPreview();
        ClanDescription.Changed += _ => ShowPreview();
        clanBadge.Clicked += BrowseBadges;
        browseBadgeButton.Clicked += BrowseBadges;
    }

    /// <summary>
    /// SetData is the callback, so the picked badge lands in the control from which Data reads it.
    /// </summary>
    void BrowseBadges() => DialogManager.Show<ClanBadgeSelectDialog>(dialog => dialog.Init(clanBadge.Data!, clanBadge.SetData));

    void ShowPreview()
    {
        var longest = GameData.Current.GameConfig.ClanNameMaxLength;
        // Shortens the preview and leaves the field alone: with a limit of 10, a name of 12
        // characters shows its first 10 and an ellipsis.
        namePreview.Text = ClanName.Text.Length > longest ? $"{ClanName.Text[..longest]}…" : ClanName.Text;
        descriptionPreview.Text = ClanDescription.Text;
    }

    /// <summary>Shows the first problem of the name, if that can be changed, or of the description.</summary>
    public bool IsFormValid()
    {
        var config = GameData.Current.GameConfig;
        // The description is checked when the name gives no problem or is locked. The edit dialog
        // locks it, so an existing name cannot stop the player from saving. The result is a key
        // prefix, completed below with /title and /description.
        var problem = (ClanName.Interactable ? ClanRules.FindNameProblem(Data.Name, config) : null)
            ?? ClanRules.FindDescriptionProblem(Data.Description, config);
        if (problem != null)
            LirraDialogHelper.Explain($"{problem}/title", $"{problem}/description");
        return problem == null;
    }
}

/// <summary>Founds a clan for soft currency.</summary>
public sealed class ClanCreationDialog : ClanLirraDialog
{
    [Element] public ClanForm Form { get; private set; } = null!;

    static int Price => GameData.Current.GameConfigLive.CreateClanPriceSoft;

    protected override void OnCreated()
    {
        Form.Data = new() { Badge = ClanBadgeData.GetDefaultBadgeData(GameData.Current), Country = GameDataCountry.InternationalCode };
        Form.MainButton.Symbol = CurrencyID.SoftCurrency.Symbol;
        Form.MainButton.Text = Price.ToText();
        Form.MainButton.Clicked += Create;
        // A second Enter in a field would press the main button and spend the price.
        Form.ClanName.KeepsFocus = Form.ClanDescription.KeepsFocus = true;
    }

    void Create()
    {
        // The checks run from left to right and stop at the first that fails, so the sound and the
        // founding need all three to pass.
        if (!Form.IsFormValid() || !LirraDialogHelper.CheckCurrency(new(CurrencyID.SoftCurrency, Price), PurchaseType.CreateClan)
            || !ClanSystem.CheckCreateAndJoinClanCommonConditions())
            return;
        InterfaceSounds.Play(nameof(SoundIDs.SpendSoftCurrency));
        ClanSystem.Instance.CreateClan(new(Form.Data.Name) { Settings = Form.Data });
    }
}

/// <summary>Changes everything about the player's clan but its name.</summary>
public sealed class ClanEditDialog : ClanLirraDialog
{
    [Element] public ClanForm Form { get; private set; } = null!;

    public void Init(PlayerClan clan)
    {
        Form.Data = clan.Data;
        // This also makes IsFormValid skip the name.
        Form.ClanName.Interactable = false;
        Form.MainButton.Symbol = "check";
        Form.MainButton.Text = "common/buttons/save".Get();
        Form.MainButton.Clicked += () =>
        {
            // Close is handed to Edit as a callback, not called here, and an invalid form keeps
            // the dialog open.
            if (Form.IsFormValid())
                clan.Edit(new(clan.Data.ID) { Settings = Form.Data }, Close);
        };
    }
}
