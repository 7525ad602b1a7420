/*
 * Lists the clips of the sound library as buttons and plays them. SoundsGallery opens the library
 * before it builds the page, because the page reads the clips as it wakes. Words and buttons both
 * end in SoundsPage.Play, which keeps the handle of the latest sound for the intensity button.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>Every sound and piece by a button. A word plays the sound of that name at once.</summary>
[GalleryEntry("sounds")]
sealed class SoundsGallery : Component, IGalleryChoice
{
    SoundsPage page = null!;

    protected override void OnWake()
    {
        Object.Add<Canvas>();
        Object.Add<Panel>().Style = "screen";
        SoundLibrary.Instance.Open();
        page = World.Layouts.Build<SoundsPage>(Object);
    }

    /// <summary>
    /// Relies on OnWake having built the page.
    /// </summary>
    public void Choose(IReadOnlyList<string> words)
    {
        if (words.Count > 0)
            page.Play(words[0]);
    }
}

/// <summary>The buttons, one section for each group of sounds.</summary>
sealed class SoundsPage : Component
{
    [Element] Label story = null!;
    [Element] Column list = null!;
    [Element] Button fierce = null!;
    [Element] Button silence = null!;

    /// <summary>
    /// NoPlay until the first sound; each Play replaces it, so a fade reaches only the latest one.
    /// </summary>
    int playing = SoundManager.NoPlay;
    bool isFierce;

    protected override void OnWake()
    {
        foreach (var section in SoundLibrary.Instance.Clips.GroupBy(SoundLibrary.Instance.GroupOf))
        {
            var title = list.Object.Create(section.Key).Add<Label>();
            (title.Style, title.Text) = ("section", section.Key);
            var grid = list.Object.Create($"{section.Key} sounds").Add<Grid>();
            (grid.Cell, grid.Spacing) = (new(286, 60), 16);
            foreach (var name in section)
            {
                var button = grid.Object.Create(name).Add<Button>();
                button.Text = name;
                // The loop variable is new in each round, so each button keeps its own name.
                button.Clicked += () => Play(name);
            }
        }
        // The flag is turned inside the condition: the first press makes it true and fades to 1,
        // the second fades back to 0.
        fierce.Clicked += () => SoundManager.Instance.FadeIntensity(playing, (isFierce = !isFierce) ? 1 : 0, 0.8f);
        silence.Clicked += SoundManager.Instance.StopAll;
    }

    public void Play(string name)
    {
        var library = SoundLibrary.Instance;
        var isLoop = library.IsLoop(name);
        // A loop would go on beneath the next one, so all sounds stop first. A sound that does not
        // loop is laid over what is playing.
        if (isLoop)
            SoundManager.Instance.StopAll();
        playing = SoundManager.Instance.Play(new SoundReference { Clip = library.GetClip(name), SoundTypeID = SoundTypeID.UIEffect },
            isLoop);
        story.Text = $"{name}: {library.Describe(name)}";
    }
}
