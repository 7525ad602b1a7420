/*
 * Lists the cutscenes as a closed set of static instances, since the constructor is private, each
 * pairing its text with a flag that limits it to one unforced viewing.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The cutscenes of the game.</summary>
public sealed class CutsceneIDs : QVStringEnum<CutsceneIDs>
{
    public static readonly CutsceneIDs IntroRivuvovu = new("IntroRivuvovu", isPlayOnce: true);
    /// <summary>
    /// The text ends in _ref, which the field name lacks, as with the other Rank entries.
    /// </summary>
    public static readonly CutsceneIDs HorksbaneRank = new("HorksbaneRank_ref", isPlayOnce: true);
    public static readonly CutsceneIDs ZarodezerRank = new("ZarodezerRank_ref", isPlayOnce: true);
    public static readonly CutsceneIDs TalonRank = new("TalonRank_ref", isPlayOnce: true);
    public static readonly CutsceneIDs EtherealRank = new("EtherealRank_ref", isPlayOnce: true);
    public static readonly CutsceneIDs CyberRank = new("CyberRank_ref", isPlayOnce: true);
    public static readonly CutsceneIDs CorvaneIntro = new("CorvaneIntro");
    public static readonly CutsceneIDs CorvaneOutro = new("CorvaneOutro");
    public static readonly CutsceneIDs Credits = new("Credits");

    /// <summary>
    /// The flag defaults to false, so CorvaneIntro, CorvaneOutro and Credits may play again without
    /// being forced.
    /// </summary>
    CutsceneIDs(string value, bool isPlayOnce = false) : base(value) => IsPlayOnce = isPlayOnce;

    /// <summary>After the first viewing it plays only when forced.</summary>
    public bool IsPlayOnce { get; }
}
