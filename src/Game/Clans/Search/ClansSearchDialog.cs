using Quenvar.Build;

namespace Quenvar.Lirra.Clans;

/// <summary>Finds clans to join. It begins with the open international clans that the player's rating allows.</summary>
public sealed class ClansSearchDialog : ClanLirraDialog
{
    [Element] Label searchFieldTitle = null!;
    [Element] SceneObject panelMessage = null!;
    [Element] VirtualList<ClanSearchResultData> results = null!;
    (string Name, string Country, ClanType Type, long Rating)? shownSearch;

    [Element] public TextField SearchInputField { get; private set; } = null!;
    [Element] public ClanTermsPanel Filters { get; private set; } = null!;
    [Element] public Button ButtonSearch { get; private set; } = null!;
    [Element] public Button ButtonCreate { get; private set; } = null!;

    protected override void OnCreated()
    {
        Filters.Init(GameDataCountry.InternationalCode, ClanType.Open, 0, allowsAny: true);
        SearchInputField.Limit = GameData.Current.GameConfig.ClanNameMaxLength;
        SearchInputField.Submitted += _ => Search();
        ButtonSearch.Clicked += Search;
        ButtonCreate.Clicked += () => DialogManager.Show<ClanCreationDialog>();
        Search();
        // Whoever types a name looks for that clan, wherever it is and whoever may come in.
        Filters.Init(GameDataCountry.AnyCountryCode, ClanType.Any, 0, allowsAny: true);
    }

    /// <summary>Without a name, a search is only repeated when the filters have changed.</summary>
    void Search()
    {
        var search = (Name: SearchInputField.Text.Trim(),
            Country: GameEnvironment.ClanCountryBrowse ? Filters.Country : GameDataCountry.AnyCountryCode, Filters.Type, Filters.Rating);
        if (search.Name == "" && search == shownSearch)
        {
            LirraDialogHelper.Explain("clans/search/no-name-title", "clans/search/no-name-message");
            return;
        }
        long? rating = search.Rating > 0 ? search.Rating : search.Name == "" ? CurrentPlayer.Profile.PVPRating : null;
        Ask(SearchClanRequest.For(search.Name, search.Country, search.Type, rating), reply =>
        {
            shownSearch = search;
            Show(reply.ClanSearch, "clans/search-dialog/search-results-title");
            panelMessage.SetActive(results.Items.Count == 0);
            if (results.Items.Count == 0)
                Ask(new GetRecommendedClans(), recommended => Show(recommended.RecommendedClans, "clans/search-dialog/recommended-title"));
        });
    }

    void Show(ClanSearchResultData[] clans, string titleKey)
    {
        searchFieldTitle.Text = titleKey.Get();
        results.Items = [.. clans.Where(clan => GameEnvironment.IsOffered(clan.ClanCountry))];
        results.Offset = default;
    }
}

/// <summary>One clan of the list, with a button to join it or the reason why that is not possible.</summary>
public sealed class ClansSearchDialogItem : ListRow<ClanSearchResultData>
{
    [Element] Icon badge = null!;
    [Element] Label clanName = null!;
    [Element] Label membersAmount = null!;
    [Element] Label pvpScore = null!;
    [Element] SceneObject state = null!;
    [Element] Icon stateIcon = null!;
    [Element] Label stateLabel = null!;

    [Element] public Button ShowClanButton { get; private set; } = null!;
    [Element] public Button JoinButton { get; private set; } = null!;

    protected override void OnWake()
    {
        ShowClanButton.Clicked += () => ClanDialog.Show(Item.ID);
        JoinButton.Clicked += () =>
        {
            if (ClanSystem.CheckJoinConditions(Item.ClanPvpRatingRequired))
                ClanSystem.Instance.RequestToJoin(Item.ID, Item.Name);
        };
    }

    protected override void OnStart() => Follow(() => OnShown(Item), CurrentPlayer.Data.ClanJoinRequests.Changed);

    protected override void OnShown(ClanSearchResultData clan)
    {
        badge.Symbol = ClanBadge.SymbolOf(clan.Badge);
        clanName.Text = clan.Name;
        pvpScore.Text = clan.PVPScore.ToText();
        membersAmount.Text = $"{clan.MembersAmount}/{GameData.Current.GameConfig.MaxPlayerInClan}";
        var (isClosed, isOpen) = (clan.Type == ClanType.Closed, clan.Type == ClanType.Open);
        JoinButton.Visible = isOpen || !isClosed && !ClanSystem.HasActiveRequestToJoin(clan.ID);
        JoinButton.Style = isOpen ? "yours" : "secondary";
        JoinButton.Text = (isOpen ? "clans/common/join-button" : "clans/common/join-request-button").Get();
        state.SetActive(!JoinButton.Visible);
        stateIcon.Symbol = isClosed ? "lock" : "check";
        stateLabel.Text = (isClosed ? "clans/search-dialog/join-disabled-message" : "clans/search-dialog/join-request-sent-message").Get();
    }
}

/// <summary>A placeholder. Only the gallery shows it.</summary>
public sealed class PVPRankButton : Button
{
    public PVPRankButton() => Clicked += () => Check.That(false, "Not implemented!");
}
