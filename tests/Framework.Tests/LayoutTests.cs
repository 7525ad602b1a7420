/*
 * Builds objects from small XML layouts written into the test's folder and checks how attributes
 * become property values. One test turns a string into a member of a vocabulary, the other follows
 * label texts through a change of language. The layout folder has to be set before Build.
 */
using Quenvar.Engine;
using Quenvar.Localization;

namespace Quenvar.Tests;

public sealed class Guild(string value) : QVStringEnum<Guild>(value)
{
    public static readonly Guild Smiths = new("smiths");
}

public sealed class GuildSign : Component
{
    public Guild? Guild { get; set; }
}

public sealed class LayoutTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void A_layout_names_members_of_a_vocabulary_by_their_strings()
    {
        File.WriteAllText(Path.Combine(test.Folder, "Sign.xml"), """<GuildSign guild="smiths" />""");
        test.World.Layouts.Folder = test.Folder;
        // Same, not Equal: the string must lead to the existing static member and not to a new
        // object with an equal value.
        Assert.Same(Guild.Smiths, test.World.Layouts.Build("Sign").Get<GuildSign>()!.Guild);
    }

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

        // Text set by code cuts the label's tie to its key, so the change of language must pass it
        // by.
        changed.Text = "7 wins";
        // Labels that are switched off have to be translated too, or they would show the old
        // language when they come back.
        built.SetActive(false);
        manager.ChangeLanguage("de", usePreloaded: true);
        Assert.Equal(("Schließen", "7 wins"), (kept.Text, changed.Text));
    }
}
