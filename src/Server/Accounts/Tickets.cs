using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Veyra.Server.Accounts;

/// What lets a login into the game: good for one account, and for a day after it was last shown.
sealed class Tickets(TimeProvider clock)
{
    static readonly TimeSpan lifetime = TimeSpan.FromDays(1);

    readonly ConcurrentDictionary<ulong, (string Ticket, DateTimeOffset Until)> tickets = new();

    internal string Issue(ulong account)
    {
        var ticket = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        tickets[account] = (ticket, clock.GetUtcNow() + lifetime);
        return ticket;
    }

    internal bool Accept(ulong account, string? ticket)
    {
        if (ticket == null || !tickets.TryGetValue(account, out var known) || known.Until < clock.GetUtcNow()
            || !CryptographicOperations.FixedTimeEquals(System.Text.Encoding.UTF8.GetBytes(known.Ticket), System.Text.Encoding.UTF8.GetBytes(ticket)))
            return false;
        tickets[account] = (known.Ticket, clock.GetUtcNow() + lifetime);
        return true;
    }
}
