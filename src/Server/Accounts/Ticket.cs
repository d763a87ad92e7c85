namespace Veyra.Server.Accounts;

/// <summary>Allows one login to send each of its requests once. Only the hash of its text is kept.</summary>
sealed class Ticket(byte[] hash, long until)
{
    ulong lastRequest;

    internal byte[] Hash => hash;

    /// <summary>Unix time in seconds at which the ticket expires.</summary>
    internal long Until { get; set; } = until;

    /// <summary>
    /// Returns false if a request is a replay. Clients keep counting even after a lost connection, so a number that isn't higher than the
    /// last one was recorded and sent again.
    /// </summary>
    internal bool Takes(ulong request)
    {
        var last = Interlocked.Read(ref lastRequest);
        return request > last && Interlocked.CompareExchange(ref lastRequest, request, last) == last;
    }
}
