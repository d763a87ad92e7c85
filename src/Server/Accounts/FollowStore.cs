/*
 * Keeps each follow as one row keyed by the pair of account ids, so following twice leaves a
 * single row; nothing is cached, and a full or broken disk surfaces as a RefusedException.
 */
namespace Veyra.Server.Accounts;

/// Which players an account follows.
sealed class FollowStore(Database database)
{
    internal const int Most = 100;

    /// <summary>
    /// Empty if the account follows nobody; the query sets no order, so callers mustn't rely on
    /// one.
    /// </summary>
    internal List<ulong> Of(ulong account) =>
        database.Read("SELECT followed_id FROM follows WHERE account_id = $account", static row => (ulong)row.GetInt64(0), ("$account", (long)account));

    /// Nobody follows himself or somebody who doesn't exist.
    internal void Add(ulong account, ulong followed) =>
        database.Run("INSERT OR IGNORE INTO follows SELECT $account, id FROM accounts WHERE id = $followed AND id <> $account", ("$account", (long)account), ("$followed", (long)followed));

    /// <summary>
    /// Deleting a pair that isn't stored matches no row and passes silently.
    /// </summary>
    internal void Remove(ulong account, ulong followed) =>
        database.Run("DELETE FROM follows WHERE account_id = $account AND followed_id = $followed", ("$account", (long)account), ("$followed", (long)followed));
}
