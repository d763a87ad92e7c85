/*
 * Lets a task await a point of the game loop by handing its continuation to FrameWaits, which
 * calls it on the main thread.
 */
using System.Runtime.CompilerServices;

namespace Engine;

public readonly struct FrameAwaiter : ICriticalNotifyCompletion
{
    readonly FrameWaits.Kind kind;
    readonly double due;

    internal FrameAwaiter(FrameWaits.Kind kind, double due)
    {
        this.kind = kind;
        this.due = due;
    }

    /// <summary>
    /// Never completes at once, so even a delay of 0 suspends the task.
    /// </summary>
    public bool IsCompleted => false;

    public FrameAwaiter GetAwaiter() => this;

    public void GetResult() { }

    public void OnCompleted(Action continuation) => FrameWaits.Add(kind, due, continuation);

    public void UnsafeOnCompleted(Action continuation) => FrameWaits.Add(kind, due, continuation);
}
