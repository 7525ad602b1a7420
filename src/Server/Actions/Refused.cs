namespace Quenvar.Lirra.Server;

/// <summary>Ends an action and undoes its changes. The player is told the reason in his language.</summary>
/// <param name="textKey">The key of the reason. Leave it out for requests that no screen of ours would send.</param>
sealed class Refused(ErrorCode code, string textKey = Refused.General) : Exception(textKey)
{
    public const string General = "refused/general";

    public ErrorCode Code => code;
    public string TextKey => Message;
}
