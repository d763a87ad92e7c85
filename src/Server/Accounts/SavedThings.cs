namespace Veyra.Server.Accounts;

/// <summary>
/// Writes the records of all shelves on a thread of its own, and keeps them until they are on the disk, so that neither replies nor frames
/// wait for the disk. Messages that tell clients of a change are sent once it is written.
/// </summary>
sealed class SavedThings : IDisposable
{
    /// <summary>Milliseconds until a failed write is repeated.</summary>
    const int Pause = 1000;

    /// <summary>Changes that aren't on the disk yet.</summary>
    readonly Waiting<(string Shelf, ulong Owner), SavedThing> waiting;
    readonly PriorityQueue<System.Action, long> listeners = new();
    readonly AutoResetEvent hasWork = new(false);
    readonly Thread writer;

    /// <summary>Number of the last change that the current thread has made.</summary>
    readonly ThreadLocal<long> last = new();

    /// <summary>Number of the last change that was written, or that the disk refused.</summary>
    long settled;
    volatile bool isClosing;

    /// <summary>True after a failed write.</summary>
    bool isForgetful;

    internal SavedThings(Database database, Action<(string Shelf, ulong Owner), SavedThing> write)
    {
        waiting = new(database, write);
        writer = new Thread(Work) { IsBackground = true, Name = "SavedThings" };
        writer.Start();
    }

    /// <summary>Number of the last change that this thread has made since it began to answer a request, or 0.</summary>
    internal long LastChange => last.Value;

    internal void BeginAnswer() => last.Value = 0;

    internal void Put((string Shelf, ulong Owner) key, SavedThing thing)
    {
        last.Value = waiting.Put(key, thing);
        hasWork.Set();
    }

    /// <summary>Runs <paramref name="put"/>, whose changes are written in one transaction.</summary>
    internal T Together<T>(Func<T> put) => waiting.Together(put);

    internal SavedThing? Find((string Shelf, ulong Owner) key) => waiting.Find(key);

    /// <summary>
    /// Tells whether a change has been written, or refused by the disk. In the second case the game goes on, and the log lists what isn't
    /// stored.
    /// </summary>
    internal bool IsSettled(long change) => change <= Interlocked.Read(ref settled);

    internal void WhenSettled(long change, System.Action tell)
    {
        lock (listeners)
            if (!IsSettled(change))
            {
                listeners.Enqueue(tell, change);
                return;
            }
        tell();
    }

    /// <summary>Stops the thread and writes all remaining changes.</summary>
    public void Dispose()
    {
        isClosing = true;
        hasWork.Set();
        writer.Join();
        Write();
    }

    void Work()
    {
        while (!isClosing)
        {
            hasWork.WaitOne(isForgetful ? Pause : Timeout.Infinite);
            Write();
        }
    }

    void Write()
    {
        var change = waiting.LastChange;
        try
        {
            waiting.Write();
            isForgetful = false;
        }
        catch (Exception fault)
        {
            if (!isForgetful)
                Log.Exception(fault, $"These records wait until the disk can be written: {waiting.Describe()}");
            isForgetful = true;
        }
        Settle(change);
    }

    void Settle(long change)
    {
        Interlocked.Exchange(ref settled, change);
        while (true)
        {
            System.Action? tell;
            lock (listeners)
            {
                if (!listeners.TryPeek(out tell, out var next) || next > change)
                    return;
                listeners.Dequeue();
            }
            tell();
        }
    }
}
