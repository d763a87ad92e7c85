using System.Numerics;
using System.Runtime.CompilerServices;

namespace Veyra.Stage.Effects;

/// <summary>Shows effects. Their objects are created from templates and reused.</summary>
public sealed class EffectManager : BaseManager<EffectManager>
{
    sealed class Pending
    {
        internal Effect Effect;
        internal float Left;
        internal Action? Freed;
        internal IEffectTransition[] Transitions = [];
    }

    /// <summary>Effects in use, oldest first.</summary>
    readonly List<EffectControl> active = new(64);

    readonly List<Pending> waiting = new(20);
    readonly Stack<Pending> spare = new(20);
    bool isPaused;

    /// <summary>
    /// Creates an effect without playing it. Position and rotation are relative to the parent, or in world space without one.
    /// </summary>
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    public static async ValueTask<Effect> GetAsync(string? path, Transform? parentTrans = null, Vector3? position = null,
        Vector3? scale = null, Quaternion? rotation = null, int limitNum = 0)
    {
        if (string.IsNullOrEmpty(path) || p_instance is not { } manager)
            return default;
        manager.MakeRoom(path, limitNum);
        if (await ObjectPoolUtility.Instance.LoadGameObject(path) is not { } copy)
            return default;
        var control = copy.GetOrAdd<EffectControl>();
        control.Create(path);
        manager.active.Add(control);
        copy.Transform.SetParent(parentTrans, keepWorldPose: false);
        copy.Transform.SetLocalPose(position ?? Vector3.Zero, rotation ?? Quaternion.Identity);
        copy.Transform.LocalScale = scale ?? Vector3.One;
        return new Effect(control);
    }

    /// <summary>Plays an effect for the given number of seconds.</summary>
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    public static async ValueTask<Effect> PlayWithFreeTime(string? path, float freeTimeSecond, Transform? parentTrans = null,
        Vector3? position = null, Vector3? scale = null, Quaternion? rotation = null)
    {
        var effect = await GetAsync(path, parentTrans, position, scale, rotation);
        effect.Control?.Play();
        Free(effect, (int)(freeTimeSecond * 1000));
        return effect;
    }

    /// <summary>
    /// Plays an effect for its own duration. If <paramref name="limitNum"/> is above 0 and that many effects of this type are visible, the
    /// oldest one ends.
    /// </summary>
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    public static async ValueTask<Effect> PlayWithAutoFree(string? path, Transform? parentTrans = null, Vector3? position = null,
        Vector3? scale = null, Quaternion? rotation = null, int limitNum = 0)
    {
        var effect = await GetAsync(path, parentTrans, position, scale, rotation, limitNum);
        if (effect.Control is { } control)
        {
            control.Play();
            Free(effect, control.freeTimeMillSecond);
        }
        return effect;
    }

    /// <summary>
    /// Frees an effect. If the time is 0, this happens at once and without the transitions. Otherwise it happens when the transitions are
    /// complete and the time after them is over. The handler is called just before, but not if the effect is freed by something else during
    /// the wait.
    /// </summary>
    public static void Free(Effect effect, int freeTimeMillisecond = 0, Action? onFreeHandler = null,
        params IEffectTransition[] transitions)
    {
        if (effect.Control is not { } control || p_instance is not { } manager)
            onFreeHandler?.Invoke();
        else if (freeTimeMillisecond < 1)
        {
            onFreeHandler?.Invoke();
            manager.Return(control);
        }
        else
        {
            if (!manager.spare.TryPop(out var pending))
                pending = new Pending();
            pending.Effect = effect;
            pending.Left = freeTimeMillisecond;
            pending.Freed = onFreeHandler;
            pending.Transitions = transitions;
            manager.waiting.Add(pending);
        }
    }

    /// <summary>Frees all effects with this address.</summary>
    public static void Clear(string path) => p_instance?.Return(control => control.Path == path);

    public static void Clear() => p_instance?.Return(static _ => true);

    /// <summary>
    /// Ends the waiting time of all effects that are about to be freed. They are freed in the next frame, or when their transitions are
    /// complete.
    /// </summary>
    public static void AllToFree()
    {
        foreach (var pending in p_instance?.waiting ?? [])
            pending.Left = 0;
    }

    /// <summary>Pauses all effects. They stay visible.</summary>
    public static void Pause() => SetPaused(true);

    public static void Resume() => SetPaused(false);

    protected override void OnUpdate(float deltaTime)
    {
        active.RemoveAll(static control => control.IsDestroyed);
        if (isPaused)
            return;
        // The loop uses an index, because handlers may free or play other effects.
        for (var i = 0; i < waiting.Count; i++)
        {
            var pending = waiting[i];
            var control = pending.Effect.Control;
            if (control != null && !IsDue(pending, deltaTime))
                continue;
            waiting.RemoveAt(i--);
            if (control != null)
            {
                pending.Freed?.Invoke();
                Return(control);
            }
            foreach (var transition in pending.Transitions)
                transition.Complete();
            pending.Freed = null;
            pending.Transitions = [];
            spare.Push(pending);
        }
    }

    protected override void OnLateUpdate()
    {
        foreach (var control in active)
            if (!isPaused && !control.IsDestroyed)
                control.OnLateUpdate();
    }

    static bool IsDue(Pending pending, float deltaTime)
    {
        var isChanging = false;
        foreach (var transition in pending.Transitions)
            if (!transition.IsComplete)
            {
                transition.Update(deltaTime);
                isChanging |= !transition.IsComplete;
            }
        if (isChanging)
            return false;
        pending.Left -= deltaTime * 1000;
        return pending.Left <= 0;
    }

    static void SetPaused(bool isPaused)
    {
        if (p_instance is not { } manager)
            return;
        manager.isPaused = isPaused;
        foreach (var control in manager.active)
            control.ChangePlaySpeed(isPaused ? 0 : 1);
    }

    void MakeRoom(string path, int limit)
    {
        if (limit < 1)
            return;
        var count = 0;
        for (var i = active.Count - 1; i >= 0; i--)
            if (active[i].Path == path && ++count >= limit)
                Return(active[i]);
    }

    void Return(Func<EffectControl, bool> isMeant)
    {
        for (var i = active.Count - 1; i >= 0; i--)
            if (isMeant(active[i]))
                Return(active[i]);
    }

    void Return(EffectControl control)
    {
        active.Remove(control);
        control.OnFree();
        ObjectPoolUtility.Instance.Free(control.Object);
    }
}
