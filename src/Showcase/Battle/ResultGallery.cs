/*
 * Shows the dialogs that can follow a battle, over two fighters in a fitting pose. Choose takes
 * the kind from the first word and the weapon from any word, then starts Show. Show sets up the
 * fighters through ExecutionGallery, poses them by the state that Content gives for the kind, and
 * opens the matching dialog. Content makes up the figures for the kinds that use the result
 * dialog.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>
/// The end of a battle. Words: "lose", "zero", "draw", "top", "boss", "late", "story", "cup", "round", "stronger", "place";
/// a victory without one. Then a weapon.
/// </summary>
[GalleryEntry("battle-result")]
sealed class ResultGallery : Component, IGalleryChoice
{
    public void Choose(IReadOnlyList<string> words)
    {
        GalleryPlayer.SignIn();
        SoundLibrary.Instance.Open();
        DialogFrame.Open();
        // The first word is also read as the kind, so a weapon alone is an unknown kind and shows
        // an ordinary victory.
        var weapon = words.Select(word => WeaponType.FromShortenString(word)).OfType<WeaponType>().FirstOrDefault();
        StartRoutine(Show(words.FirstOrDefault() ?? "", weapon ?? WeaponType.LongSword));
    }

    static IEnumerator Show(string kind, WeaponType weapon)
    {
        // The fighters must be ready before they can be posed.
        yield return ExecutionGallery.SetUp(weapon);
        // "stronger", "place" and "round" are unknown to Content's switch, so they get the pose of
        // a victory.
        new BattleFinale(BattleLoop.Instance).Pose(Content(kind).WinState);
        if (kind == "stronger")
            DialogManager.Show<GetStrongerDialog>(dialog => dialog.Init(null));
        else if (kind == "place")
            DialogManager.Show<PlaceDialog>(dialog => dialog.Init(GameData.Current.BattleScenes[0]));
        else if (kind == "round")
            DialogManager.Show<RoundResultDialog>(
                dialog => dialog.Init(new() { RoundWon = true, DamageDone = 1480, DamageAvoided = 320, FlawlessVictory = true }, false));
        else
            DialogManager.Show<BattleResultDialog>(dialog => dialog.Init(Content(kind)));
    }

    static BattleResultContent Content(string kind)
    {
        // Any word not listed counts as a victory, which includes "boss", "late", "top", "story"
        // and "cup".
        var state = kind switch { "lose" or "zero" => BattleWinState.Lose, "draw" => BattleWinState.Draw, _ => BattleWinState.Win };
        var change = state == BattleWinState.Lose ? -18 : 24;
        // The common ground for most kinds: a loss has rounds 1 to 2 and a change of -18, a
        // victory 2 to 1 and 24.
        var content = new BattleResultContent(state)
        {
            RoundsWon = state == BattleWinState.Lose ? 1 : 2, RoundsLost = state == BattleWinState.Lose ? 2 : 1, DamageDone = 9412,
            DamageAvoided = 3076,
            Rewards = new(240, change, kind == "cup", 2), CanGetStronger = true, CanFightAgain = true,
        };
        // The with branches copy the content above and replace what differs. "boss" and "late"
        // start afresh, so they carry none of its rounds, damage or rewards. The last branch uses
        // a rating 8 below what rank 5 requires, less than the gain of 24.
        return kind switch
        {
            "boss" or "late" => new(state)
            {
                Boss = new("Gorm the Tollkeeper", 8400, 31240, 2, 3)
                {
                    ClanName = "Iron Lanterns", ClanBadge = "clan/woad/flame", ClanScore = 86_240,
                    IsTimeOut = true, IsTooLate = kind == "late",
                },
            },
            "zero" => content with { Rewards = new(0, 0), Rank = new(Rank(1), Rank(2), 0, 0) },
            "top" => content with { Rank = new(GameData.Current.PvpRanks.MaxBy(rank => rank.Rank)!, null, 9000, change) },
            "story" => content with { Rewards = null, CanFightAgain = false, CanGetStronger = false,
                Challenges = [new("Win without a support card.", true), new("Land the last blow with Anvil Cut.", false),
                new("Win with sword and shield.", true)] },
            "cup" => content with { Clan = new("Iron Lanterns", "clan/woad/flame", 86240) },
            _ => content with { Rank = new(Rank(4), Rank(5), Rank(5).PVPRatingRequire - 8, change) },
        };

        // The ranks asked for here must exist in the game data, as a missing one would pass on as
        // null.
        static PVPRank Rank(int value) => GameData.Current.GetPVPRankByValue(value)!;
    }
}
