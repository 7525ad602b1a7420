namespace Quenvar.Lirra.Match;

/// <summary>Takes over what the server changes about a match afterwards; the reason comes by mail.</summary>
sealed class MatchCorrections : GameFeature<MatchCorrections>
{
    protected override void OnSignedIn() => Listen<MatchCorrectedEvent>(MatchCorrectedEvent.Name);
}
