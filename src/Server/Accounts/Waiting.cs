namespace Veyra.Server.Accounts;

/// What has changed and isn't on the disk yet, so that nobody waits for it. Who reads looks here first.
sealed class Waiting<TKey, TValue>(Database database, Action<TKey, TValue> write) where TKey : notnull where TValue : class
{
    readonly Dictionary<TKey, TValue> changed = [];
    long changes;

    /// All changes have a number, from 1 on.
    internal long LastChange
    {
        get
        {
            lock (changed)
                return changes;
        }
    }

    internal long Put(TKey key, TValue value)
    {
        lock (changed)
        {
            changed[key] = value;
            return ++changes;
        }
    }

    /// What is put on the way is written at once with the rest, or not at all.
    internal T Together<T>(Func<T> put) => database.BetweenReadings(() =>
    {
        lock (changed)
            return put();
    });

    internal TValue? Find(TKey key)
    {
        lock (changed)
            return changed.GetValueOrDefault(key);
    }

    /// For the log.
    internal string Describe()
    {
        const int most = 20;
        lock (changed)
            return string.Join(", ", changed.Keys.Take(most)) + (changed.Count > most ? $" and {changed.Count - most} more" : "");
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
        // Who has read an old row still finds here what is newer.
        database.BetweenReadings(() =>
        {
            lock (changed)
                foreach (var (key, value) in all)
                    // What has come since is newer.
                    if (changed[key] == value)
                        changed.Remove(key);
            return true;
        });
    }
}
