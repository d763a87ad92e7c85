namespace Veyra.Server.Accounts;

/// What one login may do: ask each of its requests once. Of its text it holds only the hash.
sealed class Ticket(byte[] hash, long until)
{
    ulong lastRequest;

    internal byte[] Hash => hash;

    /// Unix time in seconds.
    internal long Until { get; set; } = until;

    /// Whether a request with this number can be new. A client counts on even after a lost connection, so whatever comes
    /// with an earlier number is a recording.
    internal bool Takes(ulong request)
    {
        var last = Interlocked.Read(ref lastRequest);
        return request > last && Interlocked.CompareExchange(ref lastRequest, request, last) == last;
    }
}
