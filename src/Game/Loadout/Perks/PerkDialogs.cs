namespace Quenvar.Lirra.Loadout;

/// <summary>A popup that only explains something, with a button that closes it.</summary>
public abstract class ExplanationDialog : LirraModalDialog
{
    [Element] Button closeButton = null!;

    /// <summary>One line for each rarity with the chance of a perk, the rarest first.</summary>
    protected static string GetRarityChanceString() => string.Join('\n', GameData.Current.OverchargeSettingData
        .OrderByDescending(setting => setting.Rarity)
        .Select(setting => setting.Rarity.Colored($"{setting.Rarity.SmallNameLocalizationKey.Get()}: {setting.GetPercentText()}")));

    protected override void OnWake()
    {
        base.OnWake();
        closeButton.Clicked += OnBackButton;
    }
}

/// <summary>Every worn piece that has perks, and where perks come from.</summary>
public sealed class EquipmentsPerkSummaryDialog : ExplanationDialog
{
    [Element] SceneObject itemsContainer = null!;
    [Element] Label noPerkText = null!;
    [Element] Label infoMessage = null!;

    public void Init(Preset preset)
    {
        PlayerEquipment[] carriers = [.. preset.Equipments.Where(equipment => equipment.HasPerk())];
        foreach (var equipment in carriers)
            World.Layouts.Build<EquipmentsPerkSummaryItem>(itemsContainer).SetData(equipment, preset);
        noPerkText.Visible = carriers.Length == 0;
        infoMessage.Text = "perk/summary-dialog/how-to-get-perk-message".Format(GetRarityChanceString());
    }
}

/// <summary>One piece beside its perks.</summary>
public sealed class EquipmentsPerkSummaryItem : Component
{
    [Element] EquipmentHolder equipmentHolder = null!;
    [Element] EquipmentInfoPerkPanel perksPanel = null!;

    public void SetData(PlayerEquipment equipment, Preset preset)
    {
        equipmentHolder.SetPlayerEquipment(equipment);
        equipmentHolder.Interactable = false;
        perksPanel.Init(equipment, preset: preset);
    }
}

/// <summary>The perks that a kind of piece can draw, grouped by rank, the rarest first.</summary>
public sealed class PerkPoolInfoDialog : ExplanationDialog
{
    [Element] SceneObject perkContentPanel = null!;
    [Element] Label rateText = null!;

    public void Init(GameDataEquipment piece)
    {
        rateText.Text = "perk/pool-info-dialog/rate-message".Format(GetRarityChanceString());
        var perks = piece.GetPossiblePerks(GameData.Current).Select(entry => entry.Perk);
        foreach (var rank in perks.GroupBy(perk => perk.PerkRank).OrderByDescending(rank => rank.Key))
            World.Layouts.Build<PerkPoolInfoItem>(perkContentPanel).Init(rank, rank.Key);
    }
}

/// <summary>The perks of one rank.</summary>
public sealed class PerkPoolInfoItem : Component
{
    [Element] Label header = null!;
    [Element] EquipmentInfoPerkPanel perksPanel = null!;

    public void Init(IEnumerable<GameDataEquipmentPerk> perks, Rarity rarity)
    {
        header.Text = rarity.Colored(rarity.SmallNameLocalizationKey.Get());
        perksPanel.Init(perks);
    }
}

/// <summary>What the overcharge currency is for and where it comes from. The texts are in the layout.</summary>
public sealed class OverchargeCurrencyInfoDialog : ExplanationDialog;

static class OverchargeUIHelper
{
    public static string GetPercentText(this OverchargeSetting setting) =>
        CurrencyFormat.Culture.ToPercent(setting.PerkPercent.ToString("G7", CurrencyFormat.Culture));
}
