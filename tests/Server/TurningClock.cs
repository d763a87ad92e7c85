using System.Diagnostics;

namespace ServerTests;

/// <summary>
/// A clock that tests can turn forward: all timers that are due by then fire at once. It runs like the real one until it is held; after
/// that, time passes only when it is turned.
/// </summary>
sealed class TurningClock : TimeProvider
{
    readonly HashSet<Timer> timers = [];
    readonly long started = Stopwatch.GetTimestamp();
    readonly DateTimeOffset start = System.GetUtcNow();
    TimeSpan ahead;
    bool isHeld;

    public TurningClock() { }

    /// <summary>Creates a clock that is held from the beginning, so that everything happens at the same time in each run.</summary>
    public TurningClock(DateTimeOffset start) => (this.start, started, isHeld) = (start, TimeSpan.TicksPerDay, true);

    /// <summary>
    /// Number of real seconds for one second of this clock. A slow clock gives tests with several games enough time on a busy machine.
    /// </summary>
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

        /// <summary>True while the timer is about to fire. Setting it again would put that off.</summary>
        bool isRinging;

        public Timer(TurningClock clock, TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            this.clock = clock;
            inner = System.CreateTimer(_ =>
            {
                lock (clock.timers)
                    isRinging = false;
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
                (period, isRinging) = (newPeriod, false);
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
                if (clock.timers.Contains(this) && !isRinging)
                {
                    var left = due - clock.GetUtcNow();
                    isRinging = left <= TimeSpan.Zero;
                    var wait = isRinging ? TimeSpan.Zero : clock.isHeld ? Timeout.InfiniteTimeSpan : left * clock.Slowness;
                    inner.Change(wait, Timeout.InfiniteTimeSpan);
                }
        }

        /// <summary>Returns true if the timer is due, but only once for each due time, even if the clock is turned several times.</summary>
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
