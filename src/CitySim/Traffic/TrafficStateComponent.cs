/*
 * Keeps a car's idle state; anything other than Default counts as idle.
 */
namespace CitySim.Traffic;

public struct TrafficStateComponent : IComponent
{
    public TrafficIdleState TrafficIdleState;

    public readonly bool IsIdle => TrafficIdleState != TrafficIdleState.Default;
}
