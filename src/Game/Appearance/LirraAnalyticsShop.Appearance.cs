/*
 * Builds the shop's events for a changed character and for emotes that are previewed or bought,
 * each as a name and a function that makes its fields. Starting a preview only raises the emote's
 * count in the shared cache, and a later purchase reports that count.
 */
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Analytics;

// The shop's events about characters and emotes.
public sealed partial class LirraAnalyticsShop
{
    /// <summary>
    /// The caller passes the balance from before the change: with 500 then and 380 now,
    /// hardCurrencyChange is -120, whatever hardCurrencyCost says.
    /// </summary>
    public void LogCharacterCustomized(ChangeAppearanceRequest look, long hardCurrencyCost, long prevHardCurrency) =>
        Log("characterCustomized", () =>
    [
        ("characterFaceStyleID", look.FacePreset), ("characterHairColorID", look.HairColor), ("characterEyeColorID", look.EyeColor),
        ("characterSkinColorID", look.SkinColor), ("characterGender", look.Gender), ("shopViewCount", ShopViewCount),
        ("playerName", look.Name),
        ("hardCurrencyCost", hardCurrencyCost), ("hardCurrencyChange", Player.User.HardCurrency - prevHardCurrency),
    ]);

    public void OnEmotePreviewStarted(string emoteID) =>
        SafeInvoke.Invoke(() => LirraAnalyticsCache.Instance.IncreaseEmotePreviewCount(emoteID));

    /// <summary>
    /// An emote that is not found fails the pattern, so isEmoteEquipped is false for it.
    /// </summary>
    public void LogPreviewEmote(string emoteID, Preset worn, FPSCollector frameRate) => Log("emotePreview", () =>
    [
        ("emoteID", emoteID), ("isEmoteOwned", Player.Emotes.Has(emoteID)),
        ("isEmoteEquipped", Player.Emotes.Find(emoteID) is { IsActive: true }),
        .. Describe(frameRate), .. LirraAnalyticsInventory.DescribeWorn(worn),
    ]);

    public void LogBuyEmote(string emoteID, long hardCurrencyCost, long prevHardCurrency) => Log("buyEmote", () =>
    [
        ("emoteID", emoteID), ("hardCurrencyCost", hardCurrencyCost),
        ("previewCount", LirraAnalyticsCache.Instance.GetEmotePreviewCount(emoteID)),
        ("isPaidSession", IsPaidSession), ("shopViewCount", ShopViewCount),
        ("hardCurrencyChange", Player.User.HardCurrency - prevHardCurrency),
    ]);
}
