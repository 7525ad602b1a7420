using System.Globalization;
using Quenvar.Json;
using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Bench;

/// <summary>Fights many matches between made-up fighters, without a server.</summary>
static class Trial
{
    static readonly IReadOnlyList<Move> moves = Move.ReadAll();
    static readonly (CardType Type, int Count)[] deckShape = [(CardType.Attack, 5), (CardType.Defense, 2), (CardType.Support, 1)];

    public static GameData Data { get; } = JsonText.Read<GameData>(
        new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), DateTime.UnixEpoch).Build(DateTime.UnixEpoch))!;

    /// <summary>The decks that are met with time, and the level and card level that go with them.</summary>
    public static readonly Stage[] Stages = [new("start", 1, 1, null), new("hall", 8, 4, 1021), new("court", 19, 7, 1057)];

    /// <param name="FirstOpponent">The number of the first ranked opponent with such a deck; each weapon has six with two decks. Null
    /// means the starter decks.</param>
    public sealed record Stage(string Name, int Level, int CardLevel, int? FirstOpponent)
    {
        const int OpponentsPerWeapon = 6, DecksPerWeapon = 2;

        public PlayerBattleData CreateFighter(WeaponType weapon, int number) =>
            Trial.CreateFighter(weapon, Level, CardLevel, GetDeck(weapon, number % DecksPerWeapon));

        string[] GetDeck(WeaponType weapon, int choice) => FirstOpponent is { } first
            ? [.. Data.GetAIEquipmentData(first + WeaponType.Members!.ToList().IndexOf(weapon) * OpponentsPerWeapon + choice)!.Cards
                .Select(card => card.ID)]
            : [.. Data.Cards.Where(card => card.InitWeaponType == weapon.Shorten).Select(card => card.ID)];
    }

    /// <summary>Creates a fighter with the usual stats of a level.</summary>
    public static PlayerBattleData CreateFighter(WeaponType weapon, int level, int cardLevel, string[] deck, OwnedPerk[]? perks = null) =>
        SparringMatch.CreateFighter(Data, weapon, level) with
        {
            Cards = [.. deck.Select(id => new PlayerBattleCard(Data, id, cardLevel))], EquipmentPerks = perks ?? [],
        };

    /// <summary>Draws five attacks, two defences and a support from the cards that a rank has unlocked. Others fill the gaps.</summary>
    public static string[] DrawDeck(WeaponType weapon, int rank, Random random)
    {
        var cards = Data.Cards.Where(card => card.WeaponType == weapon && card.UnlockRank <= rank).OrderBy(_ => random.Next()).ToArray();
        var deck = deckShape.SelectMany(part => cards.Where(card => card.CardType == part.Type).Take(part.Count)).ToArray();
        return [.. deck.Concat(cards.Except(deck)).Take(Data.GameConfig.PresetCardAmount).Select(card => card.ID)];
    }

    public static BattleSetup SetUp(PlayerBattleData master, PlayerBattleData slave) =>
        new() { Data = Data, Moves = moves, Master = master, Slave = slave };

    /// <summary>Returns how many of a hundred matches the first side wins; a draw counts half.</summary>
    public static double Fight(int matches, Side first, Side second) => 100 * Enumerable.Range(0, matches).AsParallel()
        .Average(number => Fight(SetUp(first.Create(number), second.Create(number)), number, first.Player, second.Player));

    /// <summary>Returns 1 when the master wins, and a half for a draw.</summary>
    public static double Fight(BattleSetup setup, int seed, SparringSeat master, SparringSeat slave) =>
        new SparringMatch(setup, seed + 1, master, slave).Run().IsMasterWinner switch { true => 1, false => 0, null => .5 };

    /// <param name="Create">Creates the fighter of the match with a number; cards belong to one match.</param>
    public sealed record Side(Func<int, PlayerBattleData> Create, SparringSeat Player);

    public static void Print(FormattableString line) => Console.WriteLine(line.ToString(CultureInfo.InvariantCulture));
}
