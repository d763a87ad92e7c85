/*
 * Pairs a state with its duration, as one step in a LightGroup's Cycle.
 */
namespace City.Traffic;

readonly record struct LightPhase(LightState State, float Duration);
