using Quenvar.Json;

namespace Quenvar.Lirra.Battle;

public static class BattleRules
{
    /// <summary>
    /// The state hash at the end of a reference fight in the tests. It changes with the rules in code, so that games with different rules
    /// are not matched with each other.
    /// </summary>
    public const ulong Version = 0xac7f3c1e9c6dd02d;

    /// <summary>
    /// A hash of everything that decides a fight: rules, game data and moves. Only games with equal hashes fight each other.
    /// </summary>
    public static int GetHash(GameData data, IReadOnlyList<Move> moves) => JsonText.Write(new
    {
        Version,
        data.Cards, data.CardsLevels, data.CardActionsConfigs, data.DeckRarityChances, data.EquipmentWeapons, data.EquipmentArmors,
        data.EquipmentLevels, data.EquipmentPerks, data.PlayerLevels, data.GameConfig, data.GameConfigLive, data.TournamentSpecialModeData,
        data.TournamentSpecialModeLiveOps, moves,
    }).GetStableHash();
}
