using System.Globalization;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Numerics;

namespace Quenvar.Lirra.DebugUI;

/// <summary>A developer dialog with a close button.</summary>
public abstract class DebugDialog : LirraDialog
{
    [Element] Button closeButton = null!;

    protected override void OnCreated() => closeButton.Clicked += Close;
}

/// <summary>The tuning values of a battle. They cannot be changed: two machines with different ones would fight different fights.</summary>
public sealed class BattleDebugDialog : DebugDialog
{
    static (string Prefix, object Value)[] Values =>
    [
        ("damageMultiply: ", FP.One), ("ASpeedMultiply: ", Timer?.AnimationSpeedMultiplier ?? FP.One),
        ("hitStopDuration: ", FP.Zero), ("hitStopCombo: ", FP.Zero), ("hitStopDelay: ", 15),
        ("StaminaRegenNormalRateMultiply: ", FP.One), ("StaminaRegenAttackRateMultiply: ", FP.One),
    ];

    [Element] SceneObject tuningRows = null!;
    [Element] DebugColoredPanel immortalColorStatus = null!;
    [Element] DebugColoredPanel unlimitTimeColorStatus = null!;

    static BattleTimerStateMachine? Timer => BattleLoop.HasInstance ? BattleLoop.Instance.Gameplay?.TimerStateMachine : null;

    /// <summary>Shown by two lamps, and switched by a click on them. No rule of the fight reads them.</summary>
    public bool IsImmortal { get => immortalColorStatus.IsOn; set => immortalColorStatus.IsOn = value; }
    public bool IsUnlimitTime { get => unlimitTimeColorStatus.IsOn; set => unlimitTimeColorStatus.IsOn = value; }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var (prefix, value) in Values)
            World.Layouts.Build<BattleTuningRow>(tuningRows).Init(prefix, value);
        immortalColorStatus.Object.Add<PointerTarget>().PointerClicked += _ => IsImmortal = !IsImmortal;
        unlimitTimeColorStatus.Object.Add<PointerTarget>().PointerClicked += _ => IsUnlimitTime = !IsUnlimitTime;
    }
}

/// <summary>One tuning value. Entering a number puts the value that the battle really has back into the field.</summary>
public sealed class BattleTuningRow : Component
{
    [Element] Label label = null!;
    [Element] TextField input = null!;

    public void Init(string prefix, object value)
    {
        var text = value is FP number ? ((float)number).ToString("0.###", CultureInfo.InvariantCulture) : $"{value}";
        label.Text = prefix + text;
        input.Validation = typed =>
            value is int ? int.TryParse(typed, out _) : decimal.TryParse(typed, CultureInfo.InvariantCulture, out _);
        input.EditEnded += _ => input.Text = text;
    }
}

/// <summary>A named panel that is lit while <see cref="IsOn"/>.</summary>
public sealed class DebugColoredPanel : Component
{
    [Element] Panel panel = null!;
    [Element] Label label = null!;

    public string Text { get; set; } = "";
    public bool IsOn { get; set; }

    protected override void OnFrame()
    {
        label.Text = Text == "" ? Name : Text;
        panel.State = IsOn ? ControlState.Selected : default;
    }
}

/// <summary>Shows a value in the label of its object, whose first text is the format.</summary>
public sealed class DebugStringLabel : Component
{
    string format = "";

    public void SetValue(object value) => Get<Label>()!.Text = string.Format(CultureInfo.InvariantCulture, format, value);

    protected override void OnWake()
    {
        format = Get<Label>()!.Text;
        SetValue("-");
    }
}
