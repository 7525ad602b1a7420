namespace Quenvar.Lirra.Campaign;

public enum ChapterDestination
{
    MainMenu, Map,

    /// <summary>The map, with the detail of the following chapter.</summary>
    NextChapter,

    /// <summary>The battle of the same chapter.</summary>
    SameChapter,
}

/// <summary>Carries across the scenes which chapter is fought, or was last, and where the player goes from there.</summary>
public sealed record ChapterReturn(ChapterNodeData Chapter, ChapterDestination Destination = ChapterDestination.MainMenu);
