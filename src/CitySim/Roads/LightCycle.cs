namespace CitySim.Roads;

/// <summary>
/// Repeating cycle of a traffic light. All cycles start at time 0, so the lights of a crossroad stay in step. <c>group</c> is the light's
/// number at its crossroad; a pedestrian light has the number of the cars that are green together with it.
/// </summary>
public sealed class LightCycle(LightPhase[] phases, int crossroad = 0, int group = -1, float triggerDistance = 0,
    bool isForWalkers = false)
{
    readonly double length = phases.Sum(static phase => (double)phase.Duration);

    public int Crossroad => crossroad;

    public int Group => group;

    public bool IsForWalkers => isForWalkers;

    /// <summary>Distance in metres at which an approaching vehicle turns the light green; 0 for lights that follow the clock.</summary>
    public float TriggerDistance => triggerDistance;

    /// <summary>State in which the light is held, or null while it follows its cycle.</summary>
    public LightState? Held { get; internal set; }

    internal LightPhase[] Phases => phases;

    public LightState StateAt(double time)
    {
        if (Held is { } held)
            return held;
        var left = time % length;
        foreach (var phase in phases)
            if ((left -= phase.Duration) < 0)
                return phase.State;
        return phases[^1].State;
    }
}
