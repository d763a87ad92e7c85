namespace Veyra.Server;

/// <summary>
/// Ends a request with an error, and keeps the connection. Clients show the player the text that belongs to the number; the message is for
/// developers.
/// </summary>
sealed class RefusedException(string why, Refusal number = Refusal.None) : Exception(why)
{
    internal Refusal Number => number;
}
