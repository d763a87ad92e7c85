namespace Engine;

/// <summary>Continues tasks that wait for a point of the game loop.</summary>
static class FrameWaits
{
    internal enum Kind { Time, UnscaledTime, Late }

    static readonly List<(Kind Kind, double Due, int Frame, Action Continue)> waiting = [];
    static readonly List<Action> due = [];

    internal static void Add(Kind kind, double time, Action continuation)
    {
        if (!GameLoop.Current.MainThread.IsCurrent)
            throw new InvalidOperationException("Only the main thread can wait for frames: await Frame.ToMainThread() first.");
        waiting.Add((kind, time, Time.Frame, continuation));
    }

    internal static void RunDue() => Run(late: false);

    internal static void RunLate() => Run(late: true);

    static void Run(bool late)
    {
        var kept = 0;
        for (var i = 0; i < waiting.Count; i++)
        {
            var wait = waiting[i];
            var isDue = wait.Kind switch
            {
                Kind.Late => late,
                // A task that starts to wait in the input phase continues in the next frame, after this frame's layout and drawing.
                _ when late || wait.Frame == Time.Frame => false,
                Kind.Time => Time.Now >= wait.Due,
                _ => Time.UnscaledNow >= wait.Due,
            };
            if (isDue)
                due.Add(wait.Continue);
            else
                waiting[kept++] = wait;
        }
        waiting.RemoveRange(kept, waiting.Count - kept);
        for (var i = 0; i < due.Count; i++)
            due[i]();
        due.Clear();
    }
}
