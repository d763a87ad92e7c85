using System.Diagnostics;
using Engine.Assets;
using Engine;

namespace EngineTests;

/// <summary>Makes tests wait for other threads, so that an asset is loaded in the same frame on any machine, however busy.</summary>
static class Workers
{
    /// <summary>Number of threads that wait for something else, such as a server. They are waited for only once.</summary>
    static int others;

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
        var start = Stopwatch.GetTimestamp();
        while (ThreadPool.PendingWorkItemCount > 0 || CountBusy() > others || ThreadPool.PendingWorkItemCount > 0)
            if (Stopwatch.GetElapsedTime(start).TotalSeconds < 10)
                Thread.Yield();
            else
            {
                others = CountBusy();
                return;
            }
        others = Math.Min(others, CountBusy());
    }

    /// <summary>Returns the number of threads of the pool that are working, without the caller's.</summary>
    static int CountBusy()
    {
        ThreadPool.GetMaxThreads(out var all, out _);
        ThreadPool.GetAvailableThreads(out var free, out _);
        return all - free - (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0);
    }
}
