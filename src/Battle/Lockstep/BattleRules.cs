using Quenvar.Json;

namespace Quenvar.Lirra.Battle;

public static class BattleRules
{
    /// <summary>One number for all by which a fight is decided. Two games fight each other only when theirs are equal.</summary>
    public static int GetHash(GameData data, IReadOnlyList<Move> moves) => StateTrail.GetStableHash(JsonText.Write(new
    {
        data.Cards, data.CardsLevels, data.CardActionsConfigs, data.DeckRarityChances, data.EquipmentWeapons, data.EquipmentArmors,
        data.EquipmentLevels, data.EquipmentPerks, data.PlayerLevels, data.GameConfig, data.GameConfigLive, moves,
    }));
}
