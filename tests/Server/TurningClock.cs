using System.Diagnostics;

namespace ServerTests;

/// Runs as the real one does, and can be turned ahead: then all that became due on the way happens at once. Stopped, it goes only as far as
/// it is turned.
sealed class TurningClock : TimeProvider
{
    readonly HashSet<Timer> timers = [];
    TimeSpan ahead;
    (DateTimeOffset Time, long Stamp)? stopped;

    public override DateTimeOffset GetUtcNow() => (stopped?.Time ?? base.GetUtcNow()) + ahead;

    public override long GetTimestamp() => (stopped?.Stamp ?? base.GetTimestamp()) + (long)(ahead.TotalSeconds * Stopwatch.Frequency);

    public void Stop()
    {
        lock (timers)
            stopped = (base.GetUtcNow(), base.GetTimestamp());
        Turn(TimeSpan.Zero);
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        new Timer(this, callback, state, dueTime, period);

    public void Turn(TimeSpan by)
    {
        Timer[] waiting;
        lock (timers)
        {
            ahead += by;
            waiting = [.. timers];
        }
        foreach (var timer in waiting)
            timer.Hurry();
    }

    sealed class Timer : ITimer
    {
        readonly TurningClock clock;
        readonly ITimer inner;
        DateTimeOffset due;
        TimeSpan period;

        public Timer(TurningClock clock, TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            this.clock = clock;
            inner = System.CreateTimer(callback, state, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            Change(dueTime, period);
        }

        public bool Change(TimeSpan dueTime, TimeSpan newPeriod)
        {
            lock (clock.timers)
            {
                if (dueTime == Timeout.InfiniteTimeSpan)
                    clock.timers.Remove(this);
                else
                    clock.timers.Add(this);
                due = clock.GetUtcNow() + dueTime;
                period = newPeriod;
                return clock.stopped != null && dueTime > TimeSpan.Zero ? Rest() : inner.Change(dueTime, newPeriod);
            }
        }

        public void Hurry()
        {
            lock (clock.timers)
            {
                var (now, stands) = (clock.GetUtcNow(), clock.stopped != null);
                if (!clock.timers.Contains(this))
                    return;
                if (due > now)
                {
                    _ = stands ? Rest() : inner.Change(due - now, period);
                    return;
                }
                if (period > TimeSpan.Zero)
                    due = now + period;
                else
                    clock.timers.Remove(this);
                inner.Change(TimeSpan.Zero, stands ? Timeout.InfiniteTimeSpan : period);
            }
        }

        bool Rest() => inner.Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

        public void Dispose()
        {
            lock (clock.timers)
                clock.timers.Remove(this);
            inner.Dispose();
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
