namespace Quenvar.Lirra.Loadout;

/// <summary>The tab of one equipment slot, with a badge for what is new in it. Without a slot it stands for the whole body.</summary>
public sealed class EquipmentTabToggle : Toggle
{
    [Element] Badge notification = null!;

    /// <summary>The player has tapped the tab, perhaps the one that is already on.</summary>
    public event Action<EquipmentSlotType>? TabButtonClicked;

    public EquipmentSlotType SlotType { get; set; }

    /// <summary>The number on the badge; zero hides it.</summary>
    public int Count { set => notification.Count = value; }

    protected override void OnWake()
    {
        base.OnWake();
        Symbol = SlotType.Symbol;
        Icon.Size = 36;
        Count = 0;
        Changed += isOn =>
        {
            if (isOn)
                TabButtonClicked?.Invoke(SlotType);
        };
    }
}
