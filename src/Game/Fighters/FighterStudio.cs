using Quenvar.Forge;

namespace Quenvar.Lirra.Fighters;

/// <summary>What makes fighters and arenas, from the content of the game and with one cache on disk.</summary>
sealed class FighterStudio
{
    static readonly string look = Path.Combine(ContentFiles.Folder, "look"), cache = Path.Combine(Path.GetTempPath(), "lirra-figures");

    public FighterStudio()
    {
        Figures = new(look, cache);
        Arenas = new(look, Figures, Motion, cache + "-arenas");
    }

    public FigureBuilder Figures { get; }
    public MotionBook Motion { get; } = FighterMotion.Load(ContentFiles.Folder);
    public ArenaBuilder Arenas { get; }

    /// <summary>One of the cast, by the name of the weapon set.</summary>
    public FighterModel Fighter(string set, Quality quality) => new(Figures.Build(FighterCast.Find(set), quality), Motion, set);
}
