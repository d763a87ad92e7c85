using System.Diagnostics;

namespace ServerTests;

/// Runs as the real one does, until somebody holds it: then time only passes when it is turned. Turned ahead, all that became due on the
/// way happens at once.
sealed class TurningClock : TimeProvider
{
    readonly HashSet<Timer> timers = [];
    readonly DateTimeOffset start = System.GetUtcNow();
    readonly long started = Stopwatch.GetTimestamp();
    TimeSpan ahead;
    bool isHeld;

    /// So many seconds last one of its own, from the beginning on: on a busy machine all that plays together has time enough.
    public double Slowness { get; init; } = 1;

    TimeSpan Passed => ahead + (isHeld ? default : Stopwatch.GetElapsedTime(started) / Slowness);

    public override DateTimeOffset GetUtcNow() => start + Passed;

    public override long GetTimestamp() => started + (long)(Passed.TotalSeconds * Stopwatch.Frequency);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        new Timer(this, callback, state, dueTime, period);

    public void Hold()
    {
        lock (timers)
            (ahead, isHeld) = (Passed, true);
        Turn(default);
    }

    public void Turn(TimeSpan by)
    {
        Timer[] waiting;
        lock (timers)
        {
            ahead += by;
            waiting = [.. timers];
        }
        foreach (var timer in waiting)
            timer.Wait();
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
            inner = System.CreateTimer(_ =>
            {
                if (IsOver())
                    callback(state);
                Wait();
            }, null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            Change(dueTime, period);
        }

        public bool Change(TimeSpan dueTime, TimeSpan newPeriod)
        {
            lock (clock.timers)
            {
                period = newPeriod;
                if (dueTime == Timeout.InfiniteTimeSpan)
                {
                    clock.timers.Remove(this);
                    return inner.Change(dueTime, dueTime);
                }
                due = clock.GetUtcNow() + dueTime;
                clock.timers.Add(this);
            }
            Wait();
            return true;
        }

        public void Wait()
        {
            lock (clock.timers)
                if (clock.timers.Contains(this))
                {
                    var left = due - clock.GetUtcNow();
                    inner.Change(left <= TimeSpan.Zero ? TimeSpan.Zero : clock.isHeld ? Timeout.InfiniteTimeSpan : left * clock.Slowness, Timeout.InfiniteTimeSpan);
                }
        }

        /// Once for each time, however often somebody turned the clock.
        bool IsOver()
        {
            lock (clock.timers)
            {
                var now = clock.GetUtcNow();
                if (!clock.timers.Contains(this) || due > now)
                    return false;
                if (period > TimeSpan.Zero)
                    due = now + period;
                else
                    clock.timers.Remove(this);
                return true;
            }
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
