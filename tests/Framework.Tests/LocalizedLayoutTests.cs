/*
 * Follows two labels with the same key through a change of language: one keeps its key, the other
 * gets its text from code. The manager must be initialised and tied to the world before the layout
 * is built.
 */
using Quenvar.Engine;
using Quenvar.Localization;

namespace Quenvar.Tests;

public sealed class LocalizedLayoutTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void Texts_on_the_screen_follow_the_language_unless_code_has_replaced_them()
    {
        File.WriteAllText(Path.Combine(test.Folder, "Two.xml"), """
            <Panel><Label name="kept" text="common/buttons/close" /><Label name="changed" text="common/buttons/close" /></Panel>
            """);
        test.World.Layouts.Folder = test.Folder;
        var manager = LocalizationManager.Instance;
        manager.Init(languages: ["en"]);
        manager.ShowIn(test.World);
        var built = test.World.Layouts.Build("Two");
        var (kept, changed) = (built.Find("kept")!.Get<Label>()!, built.Find("changed")!.Get<Label>()!);
        Assert.Equal("Close", kept.Text);

        changed.Text = "7 wins";
        built.SetActive(false);
        // German was not in the list given to Init, and no frame runs before the check, so the new
        // text has to be there when the call returns.
        manager.ChangeLanguage("de", usePreloaded: true);
        Assert.Equal(("Schließen", "7 wins"), (kept.Text, changed.Text));
    }
}
