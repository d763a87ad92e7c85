using Core.Logging;

namespace Core;

/// <summary>
/// Runs callbacks in the next frame, in every frame, after a time or at intervals of game time. Each registration returns a handle for <see
/// cref="Remove"/>; 0 means that nothing was registered. Main thread only, except <see cref="ToMain"/>.
/// </summary>
public sealed class MainTimer
{
    const uint IdMaskFrameLoop = 1;
    const uint IdMaskFrameOnce = 2;
    const uint IdMaskFrameTicker = 3;
    const uint IdMaskTimeOnce = 4;
    const uint IdMaskTimeTicker = 5;
    const uint IdMaskTimeLoop = 7;

    readonly RepeatingTimers frameOnce = new(IdMaskFrameOnce);
    readonly RepeatingTimers frameLoop = new(IdMaskFrameLoop);
    readonly RepeatingTimers frameTicker = new(IdMaskFrameTicker);
    readonly RepeatingTimers timeTicker = new(IdMaskTimeTicker);
    readonly RepeatingTimers timeLoop = new(IdMaskTimeLoop);
    readonly PriorityQueue<uint, (double Due, uint Id)> onceQueue = new();
    readonly Dictionary<uint, Action> onceCallbacks = [];
    readonly object gate = new();
    List<Action> handedOver = [];
    List<Action> running = [];
    uint lastOnceId;

    /// <summary>Runs a callback in every frame from the next one on.</summary>
    public uint FrameLoop(Action callback) => frameLoop.Add(0, 0, callback);

    public uint NextFrame(Action callback) => frameOnce.Add(0, 1, callback);

    /// <summary>Runs a callback in each of the next frames, with the number of the call.</summary>
    public uint FrameTicker(int times, Action<int> callback) => times < 1 ? 0 : frameTicker.Add(0, times, null, callback);

    /// <summary>Runs a callback once after this many seconds of game time.</summary>
    public uint After(float time, Action callback)
    {
        onceCallbacks[++lastOnceId] = callback;
        onceQueue.Enqueue(lastOnceId, (Core.Time.Now + time, lastOnceId));
        return lastOnceId << 4 | IdMaskTimeOnce;
    }

    public uint Ticker(float gap, int times, Action<int> callback) => times < 1 ? 0 : timeTicker.Add(gap, times, null, callback);

    /// <summary>Runs a callback at this interval in seconds, measured from its last call.</summary>
    public uint TimeLoop(float duration, Action callback) => timeLoop.Add(duration, 0, callback);

    /// <summary>Runs a callback on the main thread at the end of the next update. Thread-safe.</summary>
    public void ToMain(Action callback)
    {
        lock (gate)
            handedOver.Add(callback);
    }

    public void Remove(uint id)
    {
        var own = id >> 4;
        switch (id & 15)
        {
            case IdMaskFrameLoop: frameLoop.Remove(own); break;
            case IdMaskFrameOnce: frameOnce.Remove(own); break;
            case IdMaskFrameTicker: frameTicker.Remove(own); break;
            case IdMaskTimeOnce: onceCallbacks.Remove(own); break;
            case IdMaskTimeTicker: timeTicker.Remove(own); break;
            case IdMaskTimeLoop: timeLoop.Remove(own); break;
        }
    }

    public void Update()
    {
        frameOnce.Update();
        frameLoop.Update();
        frameTicker.Update();
        while (onceQueue.TryPeek(out var id, out var next) && next.Due <= Core.Time.Now)
        {
            onceQueue.Dequeue();
            if (onceCallbacks.Remove(id, out var callback))
                Run(callback);
        }
        timeTicker.Update();
        timeLoop.Update();
        RunHandedOver();
    }

    public void Clean()
    {
        frameOnce.Clean();
        frameLoop.Clean();
        frameTicker.Clean();
        timeTicker.Clean();
        timeLoop.Clean();
        onceQueue.Clear();
        onceCallbacks.Clear();
    }

    void RunHandedOver()
    {
        if (handedOver.Count == 0)
            return;
        lock (gate)
            (handedOver, running) = (running, handedOver);
        foreach (var callback in running)
            Run(callback);
        running.Clear();
    }

    static void Run(Action callback)
    {
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            MLog.Exception(exception, "Timer");
        }
    }
}
