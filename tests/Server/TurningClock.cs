using System.Diagnostics;

namespace ServerTests;

/// Runs as the real one does, and can be turned ahead: then all that became due on the way happens at once.
sealed class TurningClock : TimeProvider
{
    readonly HashSet<Timer> timers = [];
    TimeSpan ahead;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    public override long GetTimestamp() => base.GetTimestamp() + (long)(ahead.TotalSeconds * Stopwatch.Frequency);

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
            timer.Hurry(by);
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
                due = System.GetUtcNow() + dueTime;
                period = newPeriod;
            }
            return inner.Change(dueTime, newPeriod);
        }

        public void Hurry(TimeSpan by)
        {
            var left = due - System.GetUtcNow() - by;
            Change(left > TimeSpan.Zero ? left : TimeSpan.Zero, period);
        }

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
