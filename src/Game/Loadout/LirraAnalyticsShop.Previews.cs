/*
 * Logs NPC level-ups and the previews of equipment and cards, joining each preview's frame rates
 * to the worn pieces that LirraAnalyticsInventory.DescribeWorn lists.
 */
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Analytics;

// The shop's events that the loadout's dialogs cause.
public sealed partial class LirraAnalyticsShop : BaseLirraAnalyticsModule<LirraAnalyticsShop>
{
    public void LogNPCLevelUp(NPC npc, string lootBoxID) =>
        Log("npcLevelUp", () => [("npcID", npc.Value), ("lootBoxID", lootBoxID), ("pvpRank", Player.User.GetPVPRank()?.Rank)]);

    /// <summary>
    /// The worn piece in the previewed slot is left out, so a helmet preview lists the other slots
    /// and names the previewed helmet in equipID.
    /// </summary>
    public void LogEquipmentPreview(GameDataEquipment piece, Preset worn, FPSCollector frameRate) => Log("equipmentPreview", () =>
        [("equipID", piece.ID), .. Describe(frameRate), .. LirraAnalyticsInventory.DescribeWorn(worn, without: piece.SlotID)]);

    public void LogCardPreview(string cardID, Preset worn, FPSCollector frameRate) =>
        Log("cardPreview", () => [("cardID", cardID), .. Describe(frameRate), .. LirraAnalyticsInventory.DescribeWorn(worn)]);

    static IEnumerable<Field> Describe(FPSCollector frameRate) =>
        [("averageFPS", frameRate.Average), ("maxFPS", frameRate.Max), ("minFPS", frameRate.Min)];
}
