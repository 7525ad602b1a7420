using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.LuckyHours;

namespace Quenvar.Lirra.Showcase;

/// <summary>The buttons of the main menu in the golden hour, with the popup of its icon open.</summary>
[GalleryEntry("lucky-hour")]
sealed class LuckyHourGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        data.UpdateLuckyHours([.. data.LuckyHourDataArray.Select(hour => hour with { IsActive = false }),
            Running(LuckyHourType.BattleSoftCurrency, 3)]);
        var menu = DialogManager.Show<MainMenuDialog>();
        StartRoutine(Unfold(menu));
    }

    static IEnumerator Unfold(MainMenuDialog menu)
    {
        yield return Wait.Until(() => menu.Object.GetInChildren<LuckyHourIcon>()?.Object.GetInChildren<Button>()?.Click() == true);
    }

    /// <summary>An hour that has a good part of its time left.</summary>
    public static LuckyHourData Running(LuckyHourType type, int multiplier) => new()
    {
        EventID = "gallery", LuckyHourType = type, Multiplier = multiplier, IsActive = true, IsShown = true,
        StartDate = BackendService.Instance.ServerDateTime.AddMinutes(-18), EndDate = BackendService.Instance.ServerDateTime.AddMinutes(42),
    };
}

/// <summary>The timer of the golden hour on the ranked mode's banner.</summary>
[GalleryEntry("lucky-hour-modes")]
sealed class LuckyHourModesGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        data.UpdateLuckyHours([LuckyHourGallery.Running(LuckyHourType.BattleSoftCurrency, 3)]);
        DialogManager.Show<SelectModeDialog>();
    }
}

[GalleryEntry("lucky-hour-info")]
sealed class LuckyHourInfoGallery : WidgetGallery
{
    protected override void Fill(GameData data) => DialogManager.Show<LuckyHourInfoDialog>(dialog =>
        dialog.Init(LuckyHourGallery.Running(LuckyHourType.NPCXP, 2) with { SpecialParam = NPC.Blacksmith.Value }));
}
