namespace CitySim.Roads;

/// What lights show, for ever again. All began at time 0, so those of a crossroad keep in step.
public sealed class LightCycle(LightPhase[] phases)
{
    readonly double length = phases.Sum(static phase => (double)phase.Duration);

    internal LightPhase[] Phases => phases;

    public LightState StateAt(double time)
    {
        var left = time % length;
        foreach (var phase in phases)
            if ((left -= phase.Duration) < 0)
                return phase.State;
        return phases[^1].State;
    }
}
