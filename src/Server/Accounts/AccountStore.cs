using System.Security.Cryptography;
using System.Text;

namespace Veyra.Server.Accounts;

/// Who may play. Of keys and tokens it holds only hashes.
sealed class AccountStore(Database database)
{
    /// The account of this union id, made at the first login. Null when the key is not the one of that day.
    internal ulong? Login(string unionId, string key)
    {
        database.Run("INSERT OR IGNORE INTO accounts (union_id, key_hash) VALUES ($union, $key)", ("$union", unionId), ("$key", Hash(key)));
        var (id, hash) = database.Read("SELECT id, key_hash FROM accounts WHERE union_id = $union", static row => ((ulong)row.GetInt64(0), (byte[])row[1]), ("$union", unionId))[0];
        return CryptographicOperations.FixedTimeEquals(hash, Hash(key)) ? id : null;
    }

    /// For the next start. The one that has just been spent serves until the new one comes: a game that ends before it hears
    /// the answer has only that. All others end.
    internal string RenewAccessToken(ulong account, string? spent)
    {
        var token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        database.Run("UPDATE accounts SET access_hash = $hash, spent_hash = $spent WHERE id = $id",
            ("$hash", Hash(token)), ("$spent", spent == null ? DBNull.Value : Hash(spent)), ("$id", (long)account));
        return token;
    }

    internal bool HasAccessToken(ulong account, string token)
    {
        var given = Hash(token);
        return database.Read("SELECT access_hash, spent_hash FROM accounts WHERE id = $id", static row => (row[0] as byte[], row[1] as byte[]), ("$id", (long)account)) is [var (next, spent)]
            && (CryptographicOperations.FixedTimeEquals(next, given) || CryptographicOperations.FixedTimeEquals(spent, given));
    }

    internal static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}
