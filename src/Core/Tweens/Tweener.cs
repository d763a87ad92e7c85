using System.Numerics;
using Core.Logging;

namespace Core;

/// <summary>
/// Animates one value from a start to an end. Configure it right after its creation: <c>Tween.CreateAndPlay(0f, 1f,
/// 0.3f).SetEase(EaseType.QuadOut).OnUpdate(value =&gt; Show(value.Value));</c>
/// </summary>
public sealed class Tweener : IReference
{
    static uint id = 1;

    TweenState state, pausedState;
    float delayTime;
    int repeatTime;
    EaseType easeType;
    Curve? curve;
    Action<TweenValue>? startCallback, updateCallback, endCallback;
    TaskCompletionSource<Tweener> taskSource = new();

    internal enum TweenState { Init, Stop, Waiting, Ready, Playing, Pause }

    public uint Id { get; private set; }

    /// <summary>Time in seconds since the start of the current pass, multiplied by <see cref="TimeScale"/>.</summary>
    public float Time { get; private set; }

    public float Delay { get; private set; }

    public float Duration { get; private set; }

    public float TimeScale { get; private set; } = 1;

    public int Repeat { get; private set; }

    public bool Yoyo { get; private set; }

    public TweenValue StartValue { get; private set; } = new();

    public TweenValue Value { get; } = new();

    public TweenValue EndValue { get; private set; } = new();

    /// <summary>Change of the value in the last step.</summary>
    public TweenValue DeltaValue { get; } = new();

    public bool IsWaiting => state == TweenState.Waiting;

    public bool IsReady => state == TweenState.Ready;

    public bool IsPlaying => state == TweenState.Playing;

    public bool IsPaused => state == TweenState.Pause;

    public bool IsStop => state == TweenState.Stop;

    bool IsBackwards => Yoyo && repeatTime % 2 == 1;

    public static Tweener Create(float start, float end, float duration) =>
        Create(duration, tween => (tween.StartValue.Value, tween.EndValue.Value) = (start, end));

    public static Tweener Create(Vector2 start, Vector2 end, float duration) =>
        Create(duration, tween => (tween.StartValue.Vec2, tween.EndValue.Vec2) = (start, end));

    public static Tweener Create(Vector3 start, Vector3 end, float duration) =>
        Create(duration, tween => (tween.StartValue.Vec3, tween.EndValue.Vec3) = (start, end));

    public static Tweener Create(Vector4 start, Vector4 end, float duration) =>
        Create(duration, tween => (tween.StartValue.Vec4, tween.EndValue.Vec4) = (start, end));

    public static Tweener Create(Quaternion start, Quaternion end, float duration) =>
        Create(duration, tween => (tween.StartValue.Quat, tween.EndValue.Quat) = (start, end));

    public static Tweener Create(Color start, Color end, float duration) =>
        Create(duration, tween => (tween.StartValue.Color, tween.EndValue.Color) = (start, end));

    /// <summary>Creates a tween that takes over both value objects.</summary>
    public static Tweener Create(TweenValue start, TweenValue end, float duration) =>
        Create(duration, tween => (tween.StartValue, tween.EndValue) = (start, end));

    public Tweener SetDelay(float delay)
    {
        Delay = delay;
        delayTime = 0;
        return this;
    }

    public Tweener SetEase(EaseType easeType, Curve? curve = null)
    {
        if (easeType == EaseType.Custom && curve == null)
            MLog.Warning?.Log(LogModule.Tween + "Tweener.SetEase: EaseType.Custom need AnimationCurve!");
        this.easeType = easeType;
        this.curve = curve;
        return this;
    }

    public Tweener SetCurve(Curve? curve) => SetEase(EaseType.Custom, curve);

    /// <summary>Sets the number of additional passes. With <paramref name="yoyo"/>, every second pass runs backwards.</summary>
    public Tweener SetRepeat(int times, bool yoyo = false)
    {
        Repeat = times;
        Yoyo = yoyo;
        return this;
    }

    public Tweener SetYoyo(bool yoyo)
    {
        Yoyo = yoyo;
        return this;
    }

    /// <summary>Sets the speed of the tween. With 0 it stops at its next step, after a last update callback.</summary>
    public Tweener SetTimeScale(float scale)
    {
        TimeScale = scale;
        return this;
    }

    public Tweener OnStart(Action<TweenValue> callback)
    {
        startCallback += callback;
        return this;
    }

    /// <summary>Adds a callback for each step. It always gets the same object.</summary>
    public Tweener OnUpdate(Action<TweenValue> callback)
    {
        updateCallback += callback;
        return this;
    }

    public Tweener OnEnd(Action<TweenValue> callback)
    {
        endCallback += callback;
        return this;
    }

    public void Play()
    {
        state = TweenState.Playing;
        Time = 0;
        Call(startCallback, StartValue);
    }

    /// <summary>Stops the tween without the end callback. Code that awaits the tween continues.</summary>
    public void Stop()
    {
        if (state == TweenState.Stop)
            return;
        state = TweenState.Stop;
        taskSource.TrySetResult(this);
    }

    public void CancelTask() => Stop();

    /// <summary>Advances the delay, for tweens that are updated by hand.</summary>
    public void UpdateDelayTime(float deltaTime) => Wait(deltaTime, out _);

    public void Pause()
    {
        if (state is not (TweenState.Pause or TweenState.Stop))
        {
            pausedState = state;
            state = TweenState.Pause;
        }
    }

    /// <summary>Continues a paused tween, also in the middle of its delay.</summary>
    public void Resume()
    {
        if (IsPaused)
            state = pausedState;
    }

    public Task<Tweener> ToTask() => taskSource.Task;

    public void Dispose() => ReferencePool.Release(this);

    public void Clear()
    {
        StartValue.Reset();
        EndValue.Reset();
        Value.Reset();
        DeltaValue.Reset();
        Id = 0;
        state = TweenState.Stop;
        Time = 0;
        Delay = 0;
        delayTime = 0;
        Duration = 0;
        TimeScale = 1;
        Repeat = 0;
        Yoyo = false;
        repeatTime = 0;
        easeType = EaseType.Linear;
        curve = null;
        startCallback = updateCallback = endCallback = null;
    }

    /// <summary>
    /// Advances the delay and returns true when it has passed. <paramref name="isOver"/> is true if the tween was stopped or started in the
    /// meantime.
    /// </summary>
    internal bool Wait(float deltaTime, out bool isOver)
    {
        if (state == TweenState.Init)
            state = TweenState.Waiting;
        isOver = !IsWaiting && !IsPaused;
        if (!IsWaiting)
            return false;
        delayTime += deltaTime;
        if (delayTime <= Delay)
            return false;
        state = TweenState.Ready;
        return true;
    }

    internal void Update(float deltaTime)
    {
        if (state != TweenState.Playing)
            return;
        if (TimeScale == 0)
            Stop();
        Time += TimeScale * deltaTime;
        var (start, end) = IsBackwards ? (EndValue, StartValue) : (StartValue, EndValue);
        Mix(start, end, EaseEvaluate.Evaluate(easeType, Time, Duration, curve));
        if (Time <= Duration)
            Call(updateCallback, Value);
        else if (repeatTime < Repeat)
        {
            repeatTime++;
            Time = 0;
        }
        else
        {
            Value.Vec4 = end.Vec4;
            Stop();
            Call(updateCallback, end);
            Call(endCallback, end);
        }
    }

    static Tweener Create(float duration, Action<Tweener> setValues)
    {
        var tween = ReferencePool.Get<Tweener>();
        tween.Id = id++;
        tween.state = TweenState.Init;
        tween.Duration = duration;
        tween.taskSource = new();
        setValues(tween);
        return tween;
    }

    void Mix(TweenValue start, TweenValue end, float share)
    {
        if (StartValue.IsQuat)
        {
            Value.Quat = Quaternion.Slerp(start.Quat, end.Quat, share);
            return;
        }
        var mixed = start.Vec4 + (end.Vec4 - start.Vec4) * share;
        DeltaValue.Vec4 = mixed - Value.Vec4;
        Value.Vec4 = mixed;
    }

    static void Call(Action<TweenValue>? callback, TweenValue value)
    {
        try
        {
            callback?.Invoke(value);
        }
        catch (Exception exception)
        {
            MLog.Exception(exception, "Tween");
        }
    }
}
