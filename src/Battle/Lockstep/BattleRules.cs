using Quenvar.Json;

namespace Quenvar.Lirra.Battle;

public static class BattleRules
{
    /// <summary>
    /// The state at the end of the tests' fight. It changes with the rules that stand in code, so that games of different
    /// builds do not meet in a fight that each would see otherwise.
    /// </summary>
    public const ulong Version = 0x6592b4c94914a07f;

    /// <summary>One number for all by which a fight is decided. Two games fight each other only when theirs are equal.</summary>
    public static int GetHash(GameData data, IReadOnlyList<Move> moves) => JsonText.Write(new
    {
        Version,
        data.Cards, data.CardsLevels, data.CardActionsConfigs, data.DeckRarityChances, data.EquipmentWeapons, data.EquipmentArmors,
        data.EquipmentLevels, data.EquipmentPerks, data.PlayerLevels, data.GameConfig, data.GameConfigLive, data.TournamentSpecialModeData,
        data.TournamentSpecialModeLiveOps, moves,
    }).GetStableHash();
}
