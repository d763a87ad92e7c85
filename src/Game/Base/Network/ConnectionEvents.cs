/*
 * Declares the events that announce an outage and its end: ConnectionLost starts it, a
 * ConnectionRecovered variant follows each successful reconnect, and ConnectionSuccess closes it.
 */
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>Events of the connection and the login.</summary>
public static class ConnectionEvents
{
    public static readonly Event ConnectionSuccess = new("ConnectionSuccess");
    public static readonly Event ConnectionLost = new("ConnectionLost");
    /// <summary>
    /// Sent for outages under 30 seconds; _Temporary covers 30 to below 60, _LongTime the rest.
    /// Re-entering the scene can still fail afterwards.
    /// </summary>
    public static readonly Event ConnectionRecovered = new("ConnectionRecovered");
    public static readonly Event ConnectionRecovered_Temporary = new("ConnectionRecovered_Temporary");
    public static readonly Event ConnectionRecovered_LongTime = new("ConnectionRecovered_LongTime");
    public static readonly Event<string> AskForReconnect = new("AskForReconnect");
    public static readonly Event<EnterSceneRes> ReturnToScene = new("ReturnToScene");
    public static readonly Event LogoutSuccess = new("LogoutSuccess");
    public static readonly Event<uint, string, byte, ushort> RequestRefused = new("RequestRefused");
}
