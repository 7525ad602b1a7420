using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class SinglePlayerTests
{
    static readonly GameData rules = JsonText.Read<GameData>("""
        {
          "player_level": [{"level": 1}], "card_shuffling": [{"rarity": "Common", "chance": "1"}],
          "matchmaking": [{"pvp_rating_require": 0}, {"pvp_rating_require": 100}, {"pvp_rating_require": 500}],
          "pvp_ranks": [{"pvp_rank": 1, "mean_win_rate": 0.5, "ai_chance": 0, "low_win_ai_chance": 1}],
          "game_config": {"ai_selection_weapon_weight": "Great Weapon:0,Long Sword:3", "ai_selection_style_weight": "Aggressive:1",
            "ai_selection_win_count": "Normal:0,Hard:3", "init_skin": "[]"},
          "game_config_liveops": {"ai_matchmaking_force_rating": 100},
          "ai_selection": [
            {"ai_selection_id": 1, "ai_weapon": "Long Sword", "ai_difficulty": "Normal", "ai_style": "Aggressive", "ai_pvp_rating": 120},
            {"ai_selection_id": 2, "ai_weapon": "Long Sword", "ai_difficulty": "Normal", "ai_style": "Aggressive", "ai_pvp_rating": 300},
            {"ai_selection_id": 3, "ai_weapon": "Great Weapon", "ai_difficulty": "Normal", "ai_style": "Aggressive", "ai_pvp_rating": 310},
            {"ai_selection_id": 4, "ai_weapon": "Long Sword", "ai_difficulty": "Hard", "ai_style": "Aggressive", "ai_pvp_rating": 400},
            {"ai_selection_id": 5, "ai_weapon": "Long Sword", "ai_difficulty": "Normal", "ai_style": "Aggressive", "ai_pvp_rating": 9000}
          ],
          "ai_equipment": [
            {"ai_number": 1, "matchmaking": true, "ai_selection_id": 1}, {"ai_number": 2, "matchmaking": true, "ai_selection_id": 2},
            {"ai_number": 3, "matchmaking": true, "ai_selection_id": 3}, {"ai_number": 4, "matchmaking": true, "ai_selection_id": 4},
            {"ai_number": 5, "matchmaking": true, "ai_selection_id": 5}, {"ai_number": 6, "ai_selection_id": 2}
          ]
        }
        """)!;

    /// <summary>The one with the nearest rating in the bracket for the player's wins; weapons of weight 0 are never drawn.</summary>
    [Theory]
    [InlineData(320, 0, 2)]
    [InlineData(130, 0, 1)]
    [InlineData(320, 3, 4)]
    [InlineData(70_000, 0, 5)]
    public void The_opponent_fits_the_player(long rating, int wins, int expected)
    {
        var chooser = new AIMatchmaking(rules, CreatePlayer(rating, wins), WeaponType.LongSword);
        Assert.All(Enumerable.Range(0, 30), _ => Assert.Equal(expected, chooser.GetSameBracketAI(false)!.AINumber));
    }

    [Fact]
    public void Beginners_and_losers_meet_the_computer()
    {
        bool Meets(long rating, int won, int fights)
        {
            var player = CreatePlayer(rating, 0);
            (player.PlayerStats.Stats.GamesWon, player.PlayerStats.Stats.LongSwordFights) = (won, fights);
            return new AIMatchmaking(rules, player, WeaponType.LongSword).ShouldMatchWithAI();
        }
        Assert.True(Meets(100, 9, 10), "At the rating up to which everybody does");
        Assert.False(Meets(101, 9, 10));
        Assert.True(Meets(101, 1, 10));
        Assert.True(Meets(101, 0, 0), "Without a fight the chance of the losers counts");
    }

    [Fact]
    public void A_name_comes_back_after_ten_others_and_has_the_same_face()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        var met = Enumerable.Range(0, 13).Select(_ =>
        {
            CurrentPlayer.Data.PlayerStats.Stats.LongSwordFights++;
            return SinglePlayerManager.GetMatchmakingData(SinglePlayerManager.CreateAI(null)).OpponentData.User;
        }).ToArray();
        Assert.Distinct(met[..11].Select(opponent => opponent.Name));
        Assert.Equal((met[0].Name, met[0].FacePreset, met[0].HairColor), (met[12].Name, met[12].FacePreset, met[12].HairColor));
    }

    static PlayerData CreatePlayer(long rating, int wins) =>
        new() { User = new() { PVPRating = rating, Level = 1 }, PlayerStats = new() { Stats = new() { ConsecutiveWin = wins } } };

    [Fact]
    public void A_match_against_the_computer_is_set_up_and_fought()
    {
        using var game = new TestGame().SignIn();
        var content = GameData.Current;
        var boss = new ComputerOpponent(SinglePlayerManager.CreateBossAI(content.BossDataArray[0]));
        var match = boss.Match;
        Assert.Equal(("ecf956ac-4c1b-4057-9e2c-e7dd939ebdd4", content.BossDataArray[0].Skeleton),
            (match.RoomId, match.OpponentData.Skeleton));

        var moves = Move.ReadAll();
        var gameplay = new MainGameplayManager(new()
        {
            Data = content, Moves = moves, IsPVE = true, IsBossFight = true,
            Master = PlayerBattleData.Create(content, match.PlayerData), Slave = PlayerBattleData.Create(content, match.OpponentData),
        });
        boss.Bind(gameplay, recorder: null);
        var autoPlay = new AutoPlayController();
        autoPlay.Follow(gameplay);
        Assert.True(autoPlay.ToggleAutoPlay());
        gameplay.SetSeed(1, 2, 3);
        gameplay.InitRound();
        gameplay.SendStartRoundSignal();
        while (gameplay.IsRoundActive)
            gameplay.FixedStep();
        Assert.All([gameplay.Master, gameplay.Slave],
            fighter => Assert.True(fighter.RoundStatistic.UsedCards.Count > 2 && fighter.BattleController.WasHit));
        Assert.True(gameplay.Score.IsFinished);
    }
}
