using System.Globalization;
using Quenvar.Numerics;

namespace Quenvar.Bench;

// Measures how members of some levels fare against the bosses of the clan events.
sealed partial class Career
{
    static readonly int[] memberLevels = [4, 8, 15, 25];

    /// <summary>The player as he was when he reached each level.</summary>
    readonly SortedDictionary<int, MatchmakingUserData> members = [];

    MatchmakingUserData Me => new() { User = User, Cards = player.Deck, Equipments = player.Worn };

    /// <summary>Creates a fighter for one match, because a match changes its cards.</summary>
    PlayerBattleData CreateFighter(MatchmakingUserData member) => PlayerBattleData.Create(GameData, member);

    /// <summary>Returns 1 when the server would not have counted all damage.</summary>
    public int FightBosses(int battles)
    {
        for (var day = 0; User.Level < memberLevels[^1]; day++)
            PlayEvening(day);
        Console.WriteLine("level  boss  seconds  to the end  damage  highest  counted at most");
        var isCut = false;
        foreach (var (level, member) in memberLevels.Select(level => members.First(known => known.Key >= level)))
            foreach (var boss in GameData.BossDataArray)
            {
                var row = GameData.GetAIEquipmentData(boss.AINumber)!;
                var results = Enumerable.Range(0, battles).AsParallel().Select(number => FightBoss(member, row, boss, number)).ToArray();
                var seconds = results.Select(result => result.RoundsTime.Sum()).ToArray();
                var highest = results.Max(result => result.DamageDone);
                var most = DamageSearch.GetMax(GameData, CreateFighter(member), row.AIDef);
                isCut |= highest > most;
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                    $"{level,5}  {boss.AINumber,4}  {seconds.Average(),7:0}  {100.0 * seconds.Count(time => time > 59) / battles,8:0} %  "
                    + $"{results.Average(result => result.DamageDone),6:0}  {highest,7}  {most,15}"));
            }
        return isCut ? 1 : 0;
    }

    /// <summary>The battles meet the boss with all shares of its health, because others have fought it before.</summary>
    BattleResult FightBoss(MatchmakingUserData member, AIEquipment row, BossData boss, int number)
    {
        var opponent = Describe(row, User.Level, boss, isStory: true);
        var health = row.AIHealth * (100 - number * 19 % 95) / 100;
        var match = new SparringMatch(new()
        {
            Data = GameData, Moves = moves, Master = CreateFighter(member), Slave = PlayerBattleData.Create(GameData, opponent),
            IsPVE = true, IsBossFight = true, BossHP = health,
        }, number + 1, slaveDifficulty: opponent.AIBattleData!.GetDifficulty(FP.Ratio(health, row.AIHealth)));
        var result = new BattleResult();
        match.Gameplay.RoundEnded += (mine, _) => mine.AddTo(result);
        match.Run();
        return result;
    }
}
