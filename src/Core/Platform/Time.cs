namespace Core;

/// The clocks of the running frame, in seconds. Written by the loop alone.
public static class Time
{
    /// Game time. Stands still at Scale 0. Inside a physics step it is that step's own time, not the frame's.
    public static double Now { get; internal set; }

    /// Game time since the last frame; inside a physics step, the length of that step.
    public static float Delta { get; internal set; }

    public static float Scale { get; set; } = 1;

    public static double UnscaledNow { get; internal set; }

    public static float UnscaledDelta { get; internal set; }

    /// Length of a physics step. A change holds from the next step on.
    public static float StepLength { get; set; } = 0.04f;

    /// Frames since the start; the first is 1.
    public static int Frame { get; internal set; }
}
