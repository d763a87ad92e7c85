using System.Collections.Concurrent;

namespace Engine;

/// <summary>Runs callbacks and continuations of awaited tasks on the thread of the game loop, at fixed points of the frame.</summary>
public sealed class MainThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> calls = new();
    readonly int threadId = Environment.CurrentManagedThreadId;

    public bool IsCurrent => Environment.CurrentManagedThreadId == threadId;

    public override void Post(SendOrPostCallback d, object? state) => calls.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(_ => { try { d(state); } finally { done.Set(); } }, null);
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs everything that has been posted so far. Calls that are posted in the meantime run the next time.</summary>
    internal void Run()
    {
        for (var count = calls.Count; count > 0 && calls.TryDequeue(out var call); count--)
        {
            try
            {
                call.Call(call.State);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "Posted to the main thread");
            }
        }
    }
}
