namespace Quenvar.Lirra.Match;

/// <summary>Applies the server's later corrections of a match. Their reason comes by mail.</summary>
sealed class MatchCorrections : GameFeature<MatchCorrections>
{
    protected override void OnSignedIn() => Listen<MatchCorrectedEvent>(MatchCorrectedEvent.Name);
}
