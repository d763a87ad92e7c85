namespace CitySim.Roads;

/// What lights show, for ever again. All began at time 0, so those of a crossroad keep in step. Group is their number there, or -1
/// for those of people on foot.
public sealed class LightCycle(LightPhase[] phases, int crossroad = 0, int group = -1, float triggerDistance = 0)
{
    readonly double length = phases.Sum(static phase => (double)phase.Duration);

    public int Crossroad => crossroad;

    public int Group => group;

    /// Who is so many metres before it turns it green. 0 for lights that go by the clock.
    public float TriggerDistance => triggerDistance;

    /// Until somebody lets them go again.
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
