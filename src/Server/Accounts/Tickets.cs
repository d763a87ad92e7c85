using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Veyra.Server.Accounts;

/// What lets a login into the game: one for each account, good for a day after it was last shown, and after a restart of
/// the server too.
sealed class Tickets(Database database, TimeProvider clock)
{
    static readonly TimeSpan lifetime = TimeSpan.FromDays(1);

    readonly ConcurrentDictionary<ulong, Ticket> tickets = new();

    long Until => (clock.GetUtcNow() + lifetime).ToUnixTimeSeconds();

    internal string Issue(ulong account)
    {
        var text = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        database.Run("UPDATE accounts SET ticket_hash = $hash, ticket_until = $until WHERE id = $id", ("$hash", AccountStore.Hash(text)), ("$until", Until), ("$id", (long)account));
        tickets[account] = new Ticket();
        return text;
    }

    /// Null when it isn't the account's, or has expired.
    internal Ticket? Accept(ulong account, string? text)
    {
        var hash = database.Read("SELECT ticket_hash FROM accounts WHERE id = $id AND ticket_until > $now", static row => row[0] as byte[],
            ("$id", (long)account), ("$now", clock.GetUtcNow().ToUnixTimeSeconds()));
        if (text == null || hash is not [{ } known] || !CryptographicOperations.FixedTimeEquals(known, AccountStore.Hash(text)))
            return null;
        database.Run("UPDATE accounts SET ticket_until = $until WHERE id = $id", ("$until", Until), ("$id", (long)account));
        return tickets.GetOrAdd(account, static _ => new Ticket());
    }
}
