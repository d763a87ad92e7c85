using System.Security.Cryptography;
using System.Text;

namespace Veyra.Server.Accounts;

/// <summary>Stores the accounts and checks their logins. Keys and tokens are stored as hashes only.</summary>
sealed class AccountStore(Database database)
{
    /// <summary>
    /// Returns the account with this union id and creates it at the first login. Null if the key differs from that of the first login;
    /// throws if the account is new and <paramref name="mayMake"/> forbids it.
    /// </summary>
    internal ulong? Login(string unionId, string key, Func<bool> mayMake)
    {
        if (Find(unionId) is not var (id, hash))
        {
            if (!mayMake())
                throw new RefusedException("Too many new accounts come from this address.", Refusal.TooOften);
            database.Run("INSERT OR IGNORE INTO accounts (union_id, key_hash) VALUES ($union, $key)",
                ("$union", unionId), ("$key", Hash(key)));
            (id, hash) = Find(unionId)!.Value;
        }
        return CryptographicOperations.FixedTimeEquals(hash, Hash(key)) ? id : null;
    }

    /// <summary>
    /// Returns a new token with which the client can log in at its next start. The token just used stays valid beside it, in case the
    /// client never receives the reply; all older ones expire. If the database can't be written, the used token is returned and stays
    /// valid.
    /// </summary>
    internal string RenewAccessToken(ulong account, string? spent)
    {
        var token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        return database.TryRun("UPDATE accounts SET access_hash = $hash, spent_hash = $spent WHERE id = $id",
            ("$hash", Hash(token)), ("$spent", spent == null ? DBNull.Value : Hash(spent)), ("$id", account)) ? token : spent ?? "";
    }

    internal bool HasAccessToken(ulong account, string token)
    {
        var given = Hash(token);
        var known = database.Read("SELECT access_hash, spent_hash FROM accounts WHERE id = $id",
            static row => (Next: row[0] as byte[], Spent: row[1] as byte[]), ("$id", account)).FirstOrDefault();
        return CryptographicOperations.FixedTimeEquals(known.Next, given) || CryptographicOperations.FixedTimeEquals(known.Spent, given);
    }

    internal static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    (ulong Id, byte[] KeyHash)? Find(string unionId) => database.Read("SELECT id, key_hash FROM accounts WHERE union_id = $union",
        static row => ((ulong, byte[])?)((ulong)row.GetInt64(0), (byte[])row[1]), ("$union", unionId)).FirstOrDefault();
}
