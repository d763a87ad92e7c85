using Core.Logging;

namespace Core;

/// Callbacks for the next frame, for every frame, after a time or every few seconds of game time. Each registration gives
/// a handle for Remove; 0 means that nothing was registered. Main thread only, but for ToMain.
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

    /// In every tick from the next one on.
    public uint FrameLoop(Action callback) => frameLoop.Add(0, 0, callback);

    public uint NextFrame(Action callback) => frameOnce.Add(0, 1, callback);

    /// In each of the next ticks, with the number of the call.
    public uint FrameTicker(int times, Action<int> callback) => times < 1 ? 0 : frameTicker.Add(0, times, null, callback);

    /// Once, when so many seconds of game time have passed.
    public uint After(float time, Action callback)
    {
        onceCallbacks[++lastOnceId] = callback;
        onceQueue.Enqueue(lastOnceId, (Core.Time.Now + time, lastOnceId));
        return lastOnceId << 4 | IdMaskTimeOnce;
    }

    public uint Ticker(float gap, int times, Action<int> callback) => times < 1 ? 0 : timeTicker.Add(gap, times, null, callback);

    /// Every few seconds, counted from the tick that ran it last.
    public uint TimeLoop(float duration, Action callback) => timeLoop.Add(duration, 0, callback);

    /// From any thread: runs at the end of the next tick.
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
