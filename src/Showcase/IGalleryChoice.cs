namespace Quenvar.Lirra.Showcase;

/// <summary>A gallery entry that can show many things: the words after its own name say which.</summary>
public interface IGalleryChoice
{
    /// <summary>Called once, right after the entry was made; without words it shows what it likes.</summary>
    void Choose(IReadOnlyList<string> words);
}
