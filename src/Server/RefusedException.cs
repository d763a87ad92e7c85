namespace Veyra.Server;

/// Ends a request with an error. The connection stays. What the player shall read has a number, which his game says in his
/// language; the words are for who writes games.
sealed class RefusedException(string why, Refusal number = Refusal.None) : Exception(why)
{
    internal Refusal Number => number;
}
