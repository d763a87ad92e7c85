using System.Diagnostics;
using Engine.Assets;
using Engine;

namespace EngineTests;

/// What other threads do takes none of a test's time: on any machine, however busy, an asset comes in the same frame.
static class Workers
{
    /// The loop waits for them where it takes what they bring.
    internal static void KeepPaceWith(GameLoop loop)
    {
        LoadQueue.MostWorkers = 0;
        loop.ReadInput += Finish;
        loop.Phases.Insert(loop.Phases.FindIndex(static phase => phase.Name == LoopPhase.AfterLate), new("Workers", Finish));
    }

    internal static void Finish()
    {
        LoadQueue.ReadAll();
        var own = Thread.CurrentThread.IsThreadPoolThread ? 1 : 0;
        var start = Stopwatch.GetTimestamp();
        // Some may wait for something else, as for a server.
        while (!AreResting(own) && Stopwatch.GetElapsedTime(start).TotalSeconds < 10)
            Thread.Yield();
    }

    static bool AreResting(int own)
    {
        if (ThreadPool.PendingWorkItemCount > 0)
            return false;
        ThreadPool.GetMaxThreads(out var all, out _);
        ThreadPool.GetAvailableThreads(out var free, out _);
        return all - free <= own && ThreadPool.PendingWorkItemCount == 0;
    }
}
