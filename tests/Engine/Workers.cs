using System.Diagnostics;
using Engine.Assets;
using Engine;

namespace EngineTests;

/// <summary>Makes tests wait for other threads, so that an asset is loaded in the same frame on any machine, however busy.</summary>
static class Workers
{
    /// <summary>Makes the loop wait for worker threads before it uses their results.</summary>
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
        // Some threads may wait for something else, such as a server.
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
