namespace Quenvar.Lirra.Loadout;

/// <summary>A column of perks, each with its name and description.</summary>
public sealed class EquipmentInfoPerkPanel : Component
{
    /// <summary>Lists the perks of a piece with their rolled values; none for null.</summary>
    /// <param name="areNew">Tags the perks as just gained.</param>
    /// <param name="preset">Marks the perks that a better one of this preset puts out of effect.</param>
    public void Init(PlayerEquipment? equipment, bool areNew = false, Preset? preset = null)
    {
        Clean();
        foreach (var perk in equipment?.GetPerksGameData() ?? [])
            CreatePerkItem().Init(perk, equipment!.GetPerkDescription(perk), areNew, preset?.IsPerkActive(perk, equipment!) != false);
    }

    /// <summary>Lists perks with the ranges of their values.</summary>
    public void Init(IEnumerable<GameDataEquipmentPerk> perks)
    {
        Clean();
        foreach (var perk in perks)
            CreatePerkItem().Init(perk,
                DescriptionProcessor.GetPerkDescription(perk, null, perk.LocalizationDesc.Get(), CurrencyFormat.Culture));
    }

    EquipmentInfoPerkItem CreatePerkItem() => World.Layouts.Build<EquipmentInfoPerkItem>(Object);

    void Clean()
    {
        foreach (var child in Object.Children.ToArray())
        {
            child.SetActive(false);
            child.Destroy();
        }
    }
}

/// <summary>One perk of a list.</summary>
public sealed class EquipmentInfoPerkItem : Component
{
    [Element] Panel gem = null!;
    [Element] Label perkName = null!;
    [Element] Label perkDetail = null!;
    [Element] SceneObject tagNew = null!;
    [Element] Label notActiveWarning = null!;

    public void Init(GameDataEquipmentPerk perk, string detail, bool isNew = false, bool isActive = true)
    {
        perkName.Text = perk.PerkRank.Colored(perk.LocalizationName.Get())
            + (isActive ? "" : $" <color=warning>({"perk/summary-dialog/perk-not-active".Get()})</color>");
        perkDetail.Text = detail;
        gem.State = isActive ? ControlState.Normal : ControlState.Disabled;
        notActiveWarning.Visible = !isActive;
        tagNew.SetActive(isNew);
    }
}
