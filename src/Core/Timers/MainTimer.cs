using Veyra.MLogRuntime;

namespace Veyra.Framework.Lib;

/// Callbacks for the next frame, for every frame, after a time or every few seconds of game time. Each registration gives
/// a handle for Remove; 0 means that nothing was registered. Main thread only, but for ToMain.
public sealed class MainTimer
{
    const uint Idmask_FrameLoop = 1;
    const uint Idmask_FrameOnce = 2;
    const uint Idmask_FrameTicker = 3;
    const uint Idmask_TimeOnce = 4;
    const uint Idmask_TimeTicker = 5;
    const uint Idmask_TimeLoop = 7;

    readonly RepeatingTimers frameOnce = new(Idmask_FrameOnce);
    readonly RepeatingTimers frameLoop = new(Idmask_FrameLoop);
    readonly RepeatingTimers frameTicker = new(Idmask_FrameTicker);
    readonly RepeatingTimers timeTicker = new(Idmask_TimeTicker);
    readonly RepeatingTimers timeLoop = new(Idmask_TimeLoop);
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
        onceQueue.Enqueue(lastOnceId, (Engine.Time.Now + time, lastOnceId));
        return lastOnceId << 4 | Idmask_TimeOnce;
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
            case Idmask_FrameLoop: frameLoop.Remove(own); break;
            case Idmask_FrameOnce: frameOnce.Remove(own); break;
            case Idmask_FrameTicker: frameTicker.Remove(own); break;
            case Idmask_TimeOnce: onceCallbacks.Remove(own); break;
            case Idmask_TimeTicker: timeTicker.Remove(own); break;
            case Idmask_TimeLoop: timeLoop.Remove(own); break;
        }
    }

    public void Update()
    {
        frameOnce.Update();
        frameLoop.Update();
        frameTicker.Update();
        while (onceQueue.TryPeek(out var id, out var next) && next.Due <= Engine.Time.Now)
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
