namespace Quenvar.Lirra.Startup;

/// <summary>
/// Says that the game has to start again. It has no behaviour of its own: whoever opens it restarts.
/// Only the gallery shows it.
/// </summary>
public sealed class RestartDialog : LirraModalDialog;

/// <summary>The button of a <see cref="RestartDialog"/>; a click does nothing by itself.</summary>
public sealed class RestartOKButton : Button;
