using System.Diagnostics;
using Core.Logging;

namespace Core;

/// <summary>Runs callbacks every 20 ms on a separate thread. Thread-safe.</summary>
public sealed class ThreadTimer
{
    const double Gaptime = 20;

    readonly object gate = new();
    readonly List<(uint Id, Action Call)> loops = [];
    readonly Thread main;
    volatile bool closed;
    uint id;

    public ThreadTimer()
    {
        main = new Thread(Work) { Name = "ThreadMain", IsBackground = true };
        main.Start();
    }

    public uint AddLoop(Action callback)
    {
        lock (gate)
        {
            loops.Add((++id, callback));
            return id;
        }
    }

    /// <summary>Removes a callback. It may run once more if the callbacks are being called at this moment.</summary>
    public void Remove(uint id)
    {
        lock (gate)
            loops.RemoveAll(loop => loop.Id == id);
    }

    /// <summary>Runs a callback once on the thread pool.</summary>
    public void ToThread(Action callback) => ThreadPool.QueueUserWorkItem(static call => Run(call), callback, preferLocal: false);

    /// <summary>Stops the thread and waits for its end.</summary>
    public void Destroy()
    {
        closed = true;
        main.Join();
    }

    void Work()
    {
        var running = new List<(uint Id, Action Call)>();
        while (!closed)
        {
            var start = Stopwatch.GetTimestamp();
            lock (gate)
                running.AddRange(loops);
            foreach (var loop in running)
                Run(loop.Call);
            running.Clear();
            var rest = Gaptime - Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (rest >= 1)
                Thread.Sleep((int)rest);
        }
    }

    static void Run(Action callback)
    {
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            MLog.Exception(exception, "ThreadTimer");
        }
    }
}
