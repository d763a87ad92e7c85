namespace Veyra.Server.Accounts;

/// What one login may do: ask each of its requests once.
sealed class Ticket
{
    ulong lastRequest;

    /// Whether a request with this number can be new. A client counts on even after a lost connection, so whatever comes
    /// with an earlier number is a recording.
    internal bool Takes(ulong request)
    {
        var last = Interlocked.Read(ref lastRequest);
        return request > last && Interlocked.CompareExchange(ref lastRequest, request, last) == last;
    }
}
