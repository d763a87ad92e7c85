using System.Threading.Tasks.Sources;

namespace Veyra.NetModule;

/// Wakes the one who waits for it, on a thread of the pool and without allocating. After a Set comes a Wait before the next Set.
sealed class Signal : IValueTaskSource
{
    ManualResetValueTaskSourceCore<bool> _core = new() { RunContinuationsAsynchronously = true };

    public void Set() => _core.SetResult(true);

    public ValueTask Wait() => new(this, _core.Version);

    void IValueTaskSource.GetResult(short token)
    {
        _core.GetResult(token);
        _core.Reset();
    }

    ValueTaskSourceStatus IValueTaskSource.GetStatus(short token) => _core.GetStatus(token);

    void IValueTaskSource.OnCompleted(Action<object?> continuation, object? state, short token, ValueTaskSourceOnCompletedFlags flags) =>
        _core.OnCompleted(continuation, state, token, flags);
}
