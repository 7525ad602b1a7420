/*
 * Walks through the log console and then the debug menu, stopping at named stations on the way.
 * The steps depend on each other: the console must be closed before the menu is opened, and each
 * press expects what the step before has brought up.
 */
using Quenvar.Lirra.DebugUI;

namespace Quenvar.Lirra.Showcase;

/// <summary>The log console and the debug menu over the main menu.</summary>
sealed class ToolsJourney() : Journey("tools")
{
    public override bool HasTools => true;

    protected override IEnumerable<Step> Walk()
    {
        // Both lines are written before the console opens; the warning is the row that is pressed
        // further down.
        EngineLog.Info("A line with <b>markup</b>, which the console shows as it is.");
        EngineLog.Warning("The tour writes this warning, so that the console has one to show.");
        yield return Station("tools");
        yield return Press("logButton");
        yield return Press<QVLoggerUIItem>(row => row.Item.Level == LogLevel.Warning);
        yield return Station("tools-log");
        yield return Press("settingsButton");
        yield return Station("tools-log-settings");
        yield return Press("closeSettingsButton");
        yield return Press("closeLogsButton");

        // The step passes only when the button is found and two clicks in a row succeed. If the
        // first click fails, the second is not tried.
        yield return Until(() => World.FindButton("debugButton") is { } button && button.Click() && button.Click());
        yield return Press<DebugItem>(row => row.Item.Name.StartsWith("Device", StringComparison.Ordinal));
        yield return Station("tools-menu");
        yield return Type("searchInput", "campaign");
        // The row must be the first in the list as well as bear the name, so the step waits for
        // the search to have narrowed the list.
        yield return Press<DebugItem>(row => row is { Index: 0, Item.Name: "Campaign calculator" });
        yield return Type("inputField", "9");
        yield return Press(Key.Enter);
        yield return Type("branchInput", "2");
        yield return Press(Key.Enter);
        yield return Station("tools-campaign");
    }
}
