namespace Quenvar.Lirra.Match;

/// <summary>The decks with which a match was fought. It is no modal dialog, since a profile or a clan opens above it.</summary>
public sealed class MatchHistoryDetailPopup : LirraDialog
{
    [Element] MatchHistoryResultPanel resultPanel = null!;
    [Element] Grid playerCards = null!;
    [Element] Grid opponentCards = null!;
    [Element] Button watchButton = null!;
    [Element] Button closeButton = null!;

    protected override void OnWake()
    {
        base.OnWake();
        closeButton.Clicked += Close;
    }

    public void Init(MatchResult match, Action<MatchResult> watch)
    {
        resultPanel.Setup(match);
        Fill(playerCards, match.CardDataPlayer);
        Fill(opponentCards, match.CardDataOpponent);
        watchButton.Visible = match.HasReplay;
        watchButton.Clicked += () => CloseWithCallback(() => watch(match));
    }

    void Fill(Grid grid, PlayerCard[] cards)
    {
        for (var i = 0; i < GameData.Current.GameConfig.PresetCardAmount; i++)
        {
            var holder = World.Layouts.Build<CardHolder>(grid.Object);
            holder.ShowsDetails = false;
            holder.Interactable = false;
            if (cards.ElementAtOrDefault(i) is { } card && GameData.Current.GetGameDataCardById(card.GameDataID) is { } data)
                holder.SetCard(data, card);
            else
                holder.SetEmpty();
        }
    }

    public override void OnBackButton() => Close();
}
