namespace Quenvar.Backend;

/// <summary>How a request ended. Codes of one feature alone stand beside that feature's request.</summary>
public enum ErrorCode
{
    OK = 200,
    BadRequest = 400,

    /// <summary>The account is signed in elsewhere.</summary>
    DoubleLogin = 403,
    NotFound = 404,
    ClientInputError = 500,
    MaintenanceMode = 503,

    /// <summary>Sent in place of the welcome: there is no place for another game.</summary>
    ServerFull = 529,

    // The client gives these itself when no usable answer came; they end the connection, but for the first.
    RestResponseException = 1001,
    TcpResponseException = 1002,
    ConnectionTimeout = 1003,
    ForceUpdate = 1004,
    SessionTimeout = 1006,
    DisconnectedFromServer = 1007,
    TcpStreamError = 1008,
    ClientDisconnected = 1009,

    DuplicateClanName = 2005,
    UnknownPlayer = 4004,
    SocialUserNotFound = 4005,

    /// <summary>The clan would have fewer members than its tournament requires.</summary>
    CannotKick = 40822,
}
