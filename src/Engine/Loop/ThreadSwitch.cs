/*
 * Moves the rest of an async method to the main thread's queue, or to the thread pool if the
 * target is null.
 */
using System.Runtime.CompilerServices;

namespace Engine;

public readonly struct ThreadSwitch : ICriticalNotifyCompletion
{
    readonly MainThread? target;

    internal ThreadSwitch(MainThread? target) => this.target = target;

    /// <summary>
    /// With a null target this is false, so a pool thread queues its continuation too.
    /// </summary>
    public bool IsCompleted => target?.IsCurrent ?? false;

    public ThreadSwitch GetAwaiter() => this;

    public void GetResult() { }

    public void OnCompleted(Action continuation) => UnsafeOnCompleted(continuation);

    public void UnsafeOnCompleted(Action continuation)
    {
        if (target != null)
            target.Post(static state => ((Action)state!)(), continuation);
        else
            ThreadPool.UnsafeQueueUserWorkItem(static state => state(), continuation, preferLocal: false);
    }
}
