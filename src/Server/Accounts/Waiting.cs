namespace Veyra.Server.Accounts;

/// What has changed and isn't on the disk yet, so that nobody waits for it. Who reads looks here first.
sealed class Waiting<TKey, TValue>(Database database, Action<TKey, TValue> write) where TKey : notnull where TValue : class
{
    readonly Dictionary<TKey, TValue> changed = [];

    internal void Put(TKey key, TValue value)
    {
        lock (changed)
            changed[key] = value;
    }

    /// What is put on the way is written at once with the rest, or not at all.
    internal T Together<T>(Func<T> put)
    {
        lock (changed)
            return put();
    }

    internal TValue? Find(TKey key)
    {
        lock (changed)
            return changed.GetValueOrDefault(key);
    }

    /// All or nothing. What can't be written goes on waiting.
    internal void Write()
    {
        KeyValuePair<TKey, TValue>[] all;
        lock (changed)
            all = [.. changed];
        if (all.Length == 0)
            return;
        database.Together(() => Array.ForEach(all, one => write(one.Key, one.Value)));
        lock (changed)
            foreach (var (key, value) in all)
                // What has come since is newer.
                if (changed[key] == value)
                    changed.Remove(key);
    }
}
