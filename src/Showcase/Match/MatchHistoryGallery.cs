/*
 * Fills the match history with six made-up matches, or shows the decks of the first in a popup.
 * Show signs the player in, and Choose builds the matches through Create and then opens the dialog
 * that the words ask for. The list is not handed over on opening: it is set in the reply to a
 * second history request, after the dialog's own empty reply.
 */
using Quenvar.Build;

namespace Quenvar.Lirra.Showcase;

/// <summary>Some matches of a made-up player. The word "decks" shows the decks of the first, "empty" a history without any.</summary>
[GalleryEntry("match-history")]
sealed class MatchHistoryGallery : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    public void Choose(IReadOnlyList<string> words)
    {
        // The order matters: the endings below are set by index, and the decks popup takes the
        // first match. Together the matches cover wins, losses, draws, an opponent without a clan
        // and fights of one to three rounds.
        MatchResult[] matches =
        [
            Create("Morwen Ashe", "Red Thorn", "crest_axe", 0, BattleWinState.Win, BattleWinState.Lose, BattleWinState.Win),
            Create("Rook Halloran", "Red Thorn", "crest_axe", 2, BattleWinState.Lose, BattleWinState.Lose),
            Create("Ysolt Grey", "", "", null, BattleWinState.Lose),
            Create("Tamsin Reed", "Nightbloom", "crest_rook", 1, BattleWinState.Win),
            Create("Petra Voss", "Nightbloom", "crest_rook", 0, BattleWinState.Win, BattleWinState.Lose, BattleWinState.Draw),
            Create("Bram Holt", "Nightbloom", "crest_rook", 3, BattleWinState.Draw, BattleWinState.Win),
        ];
        (matches[2].Ending, matches[3].Ending) = (MatchEnding.OpponentLeft, MatchEnding.Left);
        // Checked first, so "empty" has no effect beside it.
        if (words.Contains("decks"))
        {
            DialogManager.Show<MatchHistoryDetailPopup>(popup => popup.Init(matches[0], _ => { }));
            return;
        }
        // Kept in a variable because the results are assigned later, from within the reply.
        var dialog = DialogManager.Show<MatchHistoryDialog>();
        // Replies keep their order, so this one comes after the dialog's own, which is empty.
        if (!words.Contains("empty"))
            DialogManager.Instance.DialogOpened += _ => CurrentPlayer.Send(new MatchHistoryRequest(), _ => dialog.MatchResults = matches);
    }

    /// <summary>
    /// An empty clan name leaves the opponent without a badge. The rounds are keyed by their place
    /// from zero, so Win, Lose, Win becomes 0: Win, 1: Lose, 2: Win.
    /// </summary>
    static MatchResult Create(string opponent, string clan, string crest, int? role, params BattleWinState[] rounds)
    {
        // Splits the cards that have a weapon type into decks of eight. The first eight go to the
        // player and the next eight to the opponent, in each match alike. With fewer than nine
        // such cards there is no second deck and the indexing below fails.
        var cards = GameData.Current.Cards.Where(card => card.InitWeaponType != "").Chunk(8)
            .Select(deck => deck.Select(card => new PlayerCard(card.ID, 3)).ToArray()).ToArray();
        return new()
        {
            ReplayType = ReplayType.PVP, ClientVersion = BuildInfo.GetBuildNumber(), PlayerName = "Edda Pike", OpponentName = opponent,
            PlayerClanName = "Iron Lanterns", PlayerClanRole = 2,
            PlayerClanBadgeData = new() { BadgeColor = "color_1C7A80", BadgeCrest = "crest_flame" },
            OpponentClanName = clan, OpponentClanRole = role,
            OpponentClanBadgeData = clan == "" ? null : new() { BadgeColor = "color_B43A2C", BadgeCrest = crest },
            RoundResults = new(rounds.Index().ToDictionary(round => round.Index, round => round.Item)),
            CardDataPlayer = cards[0], CardDataOpponent = cards[1],
        };
    }
}
