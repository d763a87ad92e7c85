namespace Engine.Assets;

/// Reads assets on worker threads, the most urgent first, in the order of their requests among equals.
static class LoadQueue
{
    internal static readonly object Door = new();

    static readonly PriorityQueue<AssetEntry, (long, long)> queue = new();
    static readonly List<AssetEntry> unfinished = [];
    static readonly HashSet<AssetEntry> together = [];
    static long requests;
    static int workers;

    /// What has been read is handed out in its next frame.
    static GameLoop? willSettle;

    /// Without any, all waits for ReadAll.
    internal static int MostWorkers { get; set; } = Math.Max(1, Environment.ProcessorCount / 2);

    internal static void Hold(AssetEntry entry, uint priority)
    {
        lock (Door)
        {
            entry.References++;
            if (entry.IsStarted || entry.QueuedPriority >= priority)
                return;
            // Wanted more urgently than before, it stands there twice; who comes second finds it started.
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

    /// Reads here and now whatever is wanted, in the order of the requests.
    internal static void ReadAll()
    {
        lock (Door)
            workers++;
        Work();
    }

    /// Reads an asset and all it needs before it returns. Main thread only.
    internal static void Finish(AssetEntry entry)
    {
        while (FindUnread(entry) is { } unread)
            if (TryStart(unread))
                Read(unread);
            else
                WaitFor(unread);
        // Who waits for something hears of it later: here somebody may be in the middle of his work.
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

    /// Passes over what was let go before its turn came.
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
            // A loop that was left will never do it.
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

    /// Finishes what has been read together with all it needs.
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
