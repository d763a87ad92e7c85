namespace Core;

/// <summary>The times of the current frame, in seconds. Only the loop writes them.</summary>
public static class Time
{
    /// <summary>Game time. It stands still while <see cref="Scale"/> is 0. Inside a physics step, it is the time of that step.</summary>
    public static double Now { get; internal set; }

    /// <summary>Game time since the last frame; inside a physics step, the length of that step.</summary>
    public static float Delta { get; internal set; }

    public static float Scale { get; set; } = 1;

    public static double UnscaledNow { get; internal set; }

    public static float UnscaledDelta { get; internal set; }

    /// <summary>Length of a physics step. A change applies from the next step on.</summary>
    public static float StepLength { get; set; } = 0.04f;

    /// <summary>Number of the current frame; the first one is 1.</summary>
    public static int Frame { get; internal set; }
}
