namespace Veyra.Server.Accounts;

/// What belongs to roles and accounts, by shelf and owner. A thread of its own writes all that waits in one go, and then the next:
/// neither answers nor frames wait for the disk. What somebody is told because of a change goes out when that is on the disk.
sealed class Things : IDisposable
{
    /// Milliseconds until what the disk hasn't taken is tried again.
    const int Pause = 1000;

    readonly Waiting<(string Shelf, ulong Owner), SavedThing> waiting;
    readonly PriorityQueue<System.Action, long> listeners = new();
    readonly AutoResetEvent hasWork = new(false);
    readonly Thread writer;

    /// Of this thread's last change.
    readonly ThreadLocal<long> last = new();

    long settled;
    volatile bool isClosing;
    bool isForgetful;

    internal Things(Database database, Action<(string Shelf, ulong Owner), SavedThing> write)
    {
        waiting = new(database, write);
        writer = new Thread(Work) { IsBackground = true, Name = "Things" };
        writer.Start();
    }

    /// The number of the last change that this thread has made since it began an answer, or 0.
    internal long LastChange => last.Value;

    internal void BeginAnswer() => last.Value = 0;

    internal void Put((string Shelf, ulong Owner) key, SavedThing thing)
    {
        last.Value = waiting.Put(key, thing);
        hasWork.Set();
    }

    /// What is put on the way is written at once, or not at all.
    internal T Together<T>(Func<T> put) => waiting.Together(put);

    internal SavedThing? Find((string Shelf, ulong Owner) key) => waiting.Find(key);

    /// Whether the disk has taken a change, or has refused it: then he plays on, and the log says what isn't kept.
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

    /// Writes what still waits.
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
                Log.Exception(fault, $"Not kept until the disk takes it: {waiting.Describe()}");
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
