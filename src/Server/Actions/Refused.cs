namespace Quenvar.Lirra.Server;

/// <summary>Ends an action: nothing of it happened, and the player is told why.</summary>
sealed class Refused(ErrorCode code, string message = "") : Exception(message)
{
    public ErrorCode Code => code;
}
