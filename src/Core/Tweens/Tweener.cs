using System.Numerics;
using Core.Logging;

namespace Core;

/// One value on its way from a start to an end. Configured right after its creation:
/// Tween.CreateAndPlay(0f, 1f, 0.3f).SetEase(EaseType.QuadOut).OnUpdate(value => Show(value.Value));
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

    /// Played in the present pass, with the time scale in it.
    public float Time { get; private set; }

    public float Delay { get; private set; }

    public float Duration { get; private set; }

    public float TimeScale { get; private set; } = 1;

    public int Repeat { get; private set; }

    public bool Yoyo { get; private set; }

    public TweenValue StartValue { get; private set; } = new();

    public TweenValue Value { get; } = new();

    public TweenValue EndValue { get; private set; } = new();

    /// What the last step changed.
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

    /// The two values belong to the tween from now on.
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

    /// So many passes more; with yoyo every second one runs back.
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

    /// Gets the same object in every step.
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

    /// Without the end callback; who awaits the tween goes on.
    public void Stop()
    {
        if (state == TweenState.Stop)
            return;
        state = TweenState.Stop;
        taskSource.TrySetResult(this);
    }

    public void CancelTask() => Stop();

    /// One step of its delay, for who drives a tween himself.
    public void UpdateDelayTime(float deltaTime) => Wait(deltaTime, out _);

    public void Pause()
    {
        if (state is not (TweenState.Pause or TweenState.Stop))
        {
            pausedState = state;
            state = TweenState.Pause;
        }
    }

    /// Goes on where it was, be it with its delay.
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

    /// True when its delay has passed; false for good when it was stopped or played meanwhile.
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
