using System.Diagnostics;
using Core.Logging;

namespace Core;

/// <summary>
/// Runs callbacks with the real time in seconds since the last run. Callbacks that are added during a run start with the next one.
/// </summary>
public sealed class LoopRunner
{
    readonly List<(uint Id, Action<float> Call)> callbacks = [];
    long lastRun = Stopwatch.GetTimestamp();
    uint lastId;

    public uint Add(Action callback) => Add(_ => callback());

    public uint Add(Action<float> callback)
    {
        callbacks.Add((++lastId, callback));
        return lastId;
    }

    public void Remove(uint id)
    {
        var at = callbacks.FindIndex(entry => entry.Id == id);
        if (at >= 0)
            callbacks[at] = (0, static _ => { });
    }

    public void Run()
    {
        var elapsed = (float)Stopwatch.GetElapsedTime(lastRun).TotalSeconds;
        lastRun = Stopwatch.GetTimestamp();
        for (int i = 0, count = callbacks.Count; i < count && i < callbacks.Count; i++)
            try
            {
                callbacks[i].Call(elapsed);
            }
            catch (Exception exception)
            {
                MLog.Exception(exception, "LoopRunner");
            }
        callbacks.RemoveAll(static entry => entry.Id == 0);
    }

    public void Clean() => callbacks.Clear();
}
