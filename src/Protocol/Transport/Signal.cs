using System.Threading.Tasks.Sources;

namespace Veyra.Protocol;

/// <summary>
/// Wakes a single waiting task on the thread pool without allocating. After each Set, there must be a Wait before the next one.
/// </summary>
sealed class Signal : IValueTaskSource
{
    ManualResetValueTaskSourceCore<bool> core = new() { RunContinuationsAsynchronously = true };

    public void Set() => core.SetResult(true);

    public ValueTask Wait() => new(this, core.Version);

    void IValueTaskSource.GetResult(short token)
    {
        core.GetResult(token);
        core.Reset();
    }

    ValueTaskSourceStatus IValueTaskSource.GetStatus(short token) => core.GetStatus(token);

    void IValueTaskSource.OnCompleted(Action<object?> continuation, object? state, short token, ValueTaskSourceOnCompletedFlags flags) =>
        core.OnCompleted(continuation, state, token, flags);
}
