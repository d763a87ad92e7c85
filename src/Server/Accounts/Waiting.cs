namespace Veyra.Server.Accounts;

/// <summary>Holds changes that aren't on the disk yet. Readers look here first, and then in the database.</summary>
sealed class Waiting<TKey, TValue>(Database database, Action<TKey, TValue> write) where TKey : notnull where TValue : class
{
    readonly Dictionary<TKey, TValue> changed = [];
    long changes;

    /// <summary>Number of the latest change. The first one is 1.</summary>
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

    /// <summary>Runs <paramref name="put"/>, whose changes are written in one transaction.</summary>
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

    /// <summary>Lists the waiting changes for the log.</summary>
    internal string Describe()
    {
        const int most = 20;
        lock (changed)
            return string.Join(", ", changed.Keys.Take(most)) + (changed.Count > most ? $" and {changed.Count - most} more" : "");
    }

    /// <summary>Writes all changes in one transaction. If it fails, they stay here.</summary>
    internal void Write()
    {
        KeyValuePair<TKey, TValue>[] all;
        lock (changed)
            all = [.. changed];
        if (all.Length == 0)
            return;
        database.Together(() => Array.ForEach(all, one => write(one.Key, one.Value)));
        // A reader that got an old row from the database must still find the newer value here, so nothing is removed while one is reading.
        database.BetweenReadings(() =>
        {
            lock (changed)
                foreach (var (key, value) in all)
                    // Keeps values that were put again while this method was writing.
                    if (changed[key] == value)
                        changed.Remove(key);
            return true;
        });
    }
}
