namespace Engine.Assets;

/// <summary>Reads assets on worker threads, by priority and then in the order of the requests.</summary>
static class LoadQueue
{
    internal static readonly object Door = new();

    static readonly PriorityQueue<AssetEntry, (long, long)> queue = new();
    static readonly List<AssetEntry> unfinished = [];
    static readonly HashSet<AssetEntry> together = [];
    static long requests;
    static int workers;

    /// <summary>The game loop that will hand out the loaded assets in its next frame; null if none is due.</summary>
    static GameLoop? willSettle;

    /// <summary>Largest number of worker threads. If it is 0, nothing is read before <see cref="ReadAll"/> is called.</summary>
    internal static int MostWorkers { get; set; } = Math.Max(1, Environment.ProcessorCount / 2);

    internal static void Hold(AssetEntry entry, uint priority)
    {
        lock (Door)
        {
            entry.References++;
            if (entry.IsStarted || entry.QueuedPriority >= priority)
                return;
            // An asset that is requested again with a higher priority is queued twice. The second entry is skipped, because loading has
            // started by then.
            entry.QueuedPriority = priority;
            queue.Enqueue(entry, (-priority, requests++));
            if (workers >= MostWorkers)
                return;
            workers++;
            ThreadPool.UnsafeQueueUserWorkItem(static _ => Work(), null);
        }
    }

    internal static void LetGo(AssetEntry entry)
    {
        lock (Door)
            entry.References--;
    }

    /// <summary>Reads everything in the queue on the calling thread, by priority.</summary>
    internal static void ReadAll()
    {
        lock (Door)
            workers++;
        Work();
    }

    /// <summary>Reads an asset with all its dependencies before it returns. Main thread only.</summary>
    internal static void Finish(AssetEntry entry)
    {
        while (FindUnread(entry) is { } unread)
            if (TryStart(unread))
                Read(unread);
            else
                WaitFor(unread);
        // The users of the loaded assets are notified later, because the caller of this method may be in the middle of its work.
        foreach (var ready in Settle())
            Tell(ready);

        static void Tell(AssetEntry entry)
        {
            if (GameLoop.Current == null)
                entry.TellWaiting();
            else
                GameLoop.Current.MainThread.Post(static entry => ((AssetEntry)entry!).TellWaiting(), entry);
        }
    }

    static AssetEntry? FindUnread(AssetEntry entry)
    {
        together.Clear();
        return entry.FindUnread(together);
    }

    static bool TryStart(AssetEntry entry)
    {
        lock (Door)
        {
            if (entry.IsStarted)
                return false;
            unfinished.Add(entry);
            return entry.IsStarted = true;
        }
    }

    static void WaitFor(AssetEntry entry)
    {
        lock (Door)
            while (!entry.IsRead)
                Monitor.Wait(Door);
    }

    static void Work()
    {
        while (Next() is { } entry)
            Read(entry);
    }

    /// <summary>Returns the next asset to read, or null. Skips assets that nobody needs any more.</summary>
    static AssetEntry? Next()
    {
        lock (Door)
        {
            while (queue.TryDequeue(out var entry, out _))
            {
                entry.QueuedPriority = -1;
                if (entry.References > 0 && TryStart(entry))
                    return entry;
            }
            workers--;
            return null;
        }
    }

    static void Read(AssetEntry entry)
    {
        entry.Read();
        lock (Door)
        {
            Monitor.PulseAll(Door);
            // A game loop that has ended will never run the callback, so the current one is used instead.
            if (willSettle == GameLoop.Current)
                return;
            willSettle = GameLoop.Current;
            willSettle.MainThread.Post(static _ => HandOut(), null);
        }
    }

    static void HandOut()
    {
        foreach (var ready in Settle())
            ready.TellWaiting();
    }

    /// <summary>Finishes all assets whose dependencies have been read too, and returns them.</summary>
    static List<AssetEntry> Settle()
    {
        var finished = new List<AssetEntry>();
        AssetEntry[] candidates;
        lock (Door)
        {
            willSettle = null;
            candidates = [.. unfinished];
        }
        foreach (var candidate in candidates)
        {
            if (FindUnread(candidate) != null)
                continue;
            AssetEntry[] ready = [.. together];
            foreach (var entry in ready)
                entry.Finish();
            finished.AddRange(ready);
        }
        lock (Door)
            unfinished.RemoveAll(static entry => entry.IsDone);
        return finished;
    }
}
