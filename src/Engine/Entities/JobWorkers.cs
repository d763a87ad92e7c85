namespace Engine.Entities;

/// <summary>
/// Worker threads that run one job at a time together with the main thread. They are separate from the thread pool, which is busy loading
/// assets and could delay a frame.
/// </summary>
static class JobWorkers
{
    /// <summary>
    /// Number of rounds that a worker waits for the next job before it sleeps. Jobs of one frame follow each other closely, but drawing
    /// needs the cores afterwards.
    /// </summary>
    const int SpinsBeforeSleep = 150;

    const int Over = int.MaxValue;
    static readonly SemaphoreSlim sleepers = new(0);
    static IJobRun? run;
    static int length;
    static int left;
    static int sleeping;

    /// <summary>
    /// Index of the run in the upper half and of its next part in the lower half. A thread takes a part by incrementing it.
    /// </summary>
    static long ticket = Over;

    static Exception? fault;

    [ThreadStatic] static int current;

    /// <summary>Index of the current thread; 0 is the main thread.</summary>
    internal static int Current => current;

    internal static int Count { get; } = Math.Clamp(Environment.ProcessorCount, 1, 8);

    static JobWorkers()
    {
        for (var i = 1; i < Count; i++)
        {
            var number = i;
            new Thread(() => Work(number)) { IsBackground = true, Name = $"Job worker {i}" }.Start();
        }
    }

    /// <summary>Runs all parts and returns when they are done. Throws if one of them failed.</summary>
    internal static void Run(IJobRun work, int parts)
    {
        (run, length, left) = (work, parts, parts);
        Volatile.Write(ref ticket, (ticket >> 32) + 1 << 32);
        var wake = Math.Min(Volatile.Read(ref sleeping), parts - 1);
        if (wake > 0)
            sleepers.Release(wake);
        while (TakePart()) { }
        var wait = new SpinWait();
        while (Volatile.Read(ref left) > 0)
            wait.SpinOnce(-1);
        // Makes sure that no thread takes a part while the next run is being prepared.
        Volatile.Write(ref ticket, ticket >> 32 << 32 | Over);
        run = null;
        if (Interlocked.Exchange(ref fault, null) is { } exception)
            throw new InvalidOperationException($"A job failed: {exception.Message}", exception);
    }

    static void Work(int number)
    {
        current = number;
        var spins = 0;
        while (true)
        {
            if (TakePart())
            {
                spins = 0;
                continue;
            }
            Thread.SpinWait(10);
            if (++spins < SpinsBeforeSleep)
                continue;
            Interlocked.Increment(ref sleeping);
            sleepers.Wait();
            Interlocked.Decrement(ref sleeping);
            spins = 0;
        }
    }

    static bool TakePart()
    {
        while (true)
        {
            var seen = Volatile.Read(ref ticket);
            var (part, work) = ((int)seen, Volatile.Read(ref run));
            if (part >= Volatile.Read(ref length) || work == null)
                return false;
            if (Interlocked.CompareExchange(ref ticket, seen + 1, seen) != seen)
                continue;
            try
            {
                work.Execute(part);
            }
            catch (Exception exception)
            {
                fault = exception;
            }
            Interlocked.Decrement(ref left);
            return true;
        }
    }
}
