using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Match;

/// <summary>One match in the list.</summary>
public sealed class MatchHistoryElement : ListRow<MatchResult>
{
    [Element] MatchHistoryResultPanel resultPanel = null!;
    [Element] Button watchButton = null!;
    [Element] Button deckButton = null!;

    public event Action<MatchResult>? WatchButtonClicked;
    public event Action<MatchResult>? DeckButtonClicked;

    protected override void OnWake()
    {
        watchButton.Clicked += () => WatchButtonClicked?.Invoke(Item);
        deckButton.Clicked += () => DeckButtonClicked?.Invoke(Item);
    }

    protected override void OnShown(MatchResult match)
    {
        resultPanel.Setup(match);
        watchButton.Interactable = match.HasReplay;
    }
}

/// <summary>Both sides of a match, and how it ended between them.</summary>
public sealed class MatchHistoryResultPanel : Component
{
    static readonly Dictionary<BattleWinState, (string Key, string Color, string Mark)> looks = new()
    {
        [BattleWinState.Win] = ("replay/result/win-text", "success", "position"),
        [BattleWinState.Lose] = ("replay/result/lose-text", "error", "positionEnemy"),
        [BattleWinState.Draw] = ("replay/result/draw-text", "textSecondary", "roundMark"),
    };

    [Element] MatchHistoryPlayerInfo playerInfo = null!;
    [Element] MatchHistoryOpponentInfo opponentInfo = null!;
    [Element] Label resultText = null!;
    [Element] Label scoreText = null!;
    [Element] Label leftText = null!;
    [Element] Panel round1 = null!;
    [Element] Panel round2 = null!;
    [Element] Panel round3 = null!;

    public void Setup(MatchResult match)
    {
        playerInfo.Init(match);
        opponentInfo.Init(match);
        var (key, color, _) = looks[match.WinState];
        // A spectator has neither won nor lost.
        var winner = match.ReplayType == ReplayType.Observer ? match.WinnerName : null;
        resultText.Text = winner != null ? "battle/result/winner-text".Format(winner)
            : (match.Ending == MatchEnding.Voided ? "replay/result/voided-text" : key).Get();
        resultText.Color = World.Screen.Painter.FindColor(winner != null ? "textPrimary" : color);
        leftText.Visible = match.Ending is MatchEnding.Left or MatchEnding.OpponentLeft;
        leftText.Text = (match.Ending == MatchEnding.Left && winner == null
            ? "replay/result/left-text" : "replay/result/ended-early-text").Get();
        scoreText.Visible = !leftText.Visible;
        scoreText.Text = $"{match.CountRounds(true)} : {match.CountRounds(false)}";
        foreach (var (round, mark) in new[] { round1, round2, round3 }.Index())
            if (mark.Visible = match.RoundResults.TryGetValue(round, out var result))
                mark.Style = looks[result].Mark;
    }
}

/// <summary>One side of a match: the fighter, who opens the profile, and the clan, which opens the clan screen.</summary>
public abstract class BaseMatchHistoryInfo : Component
{
    [Element] Icon clanBadge = null!;
    [Element] Label nameText = null!;
    [Element] Label clanNameText = null!;
    [Element] Label clanRoleText = null!;
    [Element] Button infoButton = null!;
    [Element] Button clanInfoButton = null!;
    string playerID = "", clanID = "";

    protected override void OnWake()
    {
        infoButton.Clicked += () => LirraDialogHelper.ShowProfile(playerID);
        clanInfoButton.Clicked += () => LirraDialogHelper.ShowClanDialog(clanID);
    }

    public abstract void Init(MatchResult match);

    protected void Show(string playerID, string name, string clanID, string clanName, int? clanRole, ClanBadgeData? badge)
    {
        this.playerID = playerID;
        this.clanID = clanID;
        // A player may have had no name yet.
        nameText.Text = name != "" ? name : "tutorial/first-battle/player-name".Get();
        var hasClan = clanName != "";
        clanNameText.Text = hasClan ? clanName : "replay/result/no-clan-text".Get();
        clanRoleText.Text = hasClan && clanRole is { } role ? ((Role)role).GetName() : "";
        // Clickable only if a feature has added the location.
        infoButton.Interactable = GameLocations.Instance.Has(GameLocation.PlayerProfile);
        clanInfoButton.Interactable = clanID != "" && GameLocations.Instance.Has(GameLocation.ClanInfo);
        clanBadge.Symbol = ClanBadge.SymbolOf(hasClan ? badge : null);
    }

    /// <summary>The computer has no profile.</summary>
    protected bool HasProfile { set => infoButton.Interactable &= value; }
}

/// <summary>The side of the player who owns the history.</summary>
public sealed class MatchHistoryPlayerInfo : BaseMatchHistoryInfo
{
    public override void Init(MatchResult match) =>
        Show(match.ReplayOwnerID, match.PlayerName, match.PlayerClanID, match.PlayerClanName,
            match.PlayerClanRole, match.PlayerClanBadgeData);
}

public sealed class MatchHistoryOpponentInfo : BaseMatchHistoryInfo
{
    public override void Init(MatchResult match)
    {
        Show(match.OpponentID, match.OpponentName, match.OpponentClanID, match.OpponentClanName,
            match.OpponentClanRole, match.OpponentClanBadgeData);
        HasProfile = match.ReplayType != ReplayType.AIMatch;
    }
}
