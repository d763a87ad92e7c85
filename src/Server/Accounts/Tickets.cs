using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using Microsoft.AspNetCore.Http;

namespace Veyra.Server.Accounts;

/// <summary>
/// Issues and checks the tickets with which clients enter the game after a login: one for each account, valid for a day after its last use.
/// They survive a restart of the server if the disk could store them.
/// </summary>
sealed class Tickets(Database database, TimeProvider clock)
{
    static readonly TimeSpan lifetime = TimeSpan.FromDays(1);

    readonly ConcurrentDictionary<ulong, Ticket> tickets = new();

    long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    internal string Issue(ulong account)
    {
        var text = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        Store(account, tickets[account] = new Ticket(AccountStore.Hash(text), 0));
        return text;
    }

    /// <summary>Returns the account's ticket and extends it by a day; null if the text is wrong or the ticket has expired.</summary>
    internal Ticket? Accept(ulong account, string? text)
    {
        var ticket = Find(account, text);
        if (ticket != null)
            Store(account, ticket);
        return ticket;
    }

    /// <summary>Returns the account's ticket without extending it; null if the text is wrong or the ticket has expired.</summary>
    internal Ticket? Find(ulong account, string? text)
    {
        if (!tickets.TryGetValue(account, out var ticket) && Read(account) is { } stored)
            ticket = tickets.GetOrAdd(account, stored);
        if (text == null || ticket == null || ticket.Until < Now)
            return null;
        return CryptographicOperations.FixedTimeEquals(ticket.Hash, AccountStore.Hash(text)) ? ticket : null;
    }

    /// <summary>Returns the account whose ticket the request carries in its Authorization header; null if there is no valid one.</summary>
    internal ulong? FindSender(HttpContext context)
    {
        const string scheme = "Bearer ";
        var proof = $"{context.Request.Headers.Authorization}";
        return proof.StartsWith(scheme, StringComparison.Ordinal) && proof[scheme.Length..].Split(':') is [var name, var ticket]
            && ulong.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var account)
            && Find(account, ticket) != null ? account : null;
    }

    void Store(ulong account, Ticket ticket)
    {
        ticket.Until = Now + (long)lifetime.TotalSeconds;
        database.TryRun("UPDATE accounts SET ticket_hash = $hash, ticket_until = $until WHERE id = $id",
            ("$hash", ticket.Hash), ("$until", ticket.Until), ("$id", account));
    }

    Ticket? Read(ulong account) => database.Read(
        "SELECT ticket_hash, ticket_until FROM accounts WHERE id = $id AND ticket_hash IS NOT NULL",
        static row => new Ticket((byte[])row[0], row.GetInt64(1)), ("$id", account)).FirstOrDefault();
}
