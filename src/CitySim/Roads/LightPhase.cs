/*
 * One step of a light cycle: LightCycle subtracts the durations, in seconds, in array order to
 * find the current state.
 */
namespace CitySim.Roads;

public readonly record struct LightPhase(LightState State, float Duration);
