/*
 * Carries only the two times, for a timeline without other data to interpolate.
 */
namespace Veyra.Stage.Entities;

public record struct TimeSnapshot(double remoteTime, double localTime) : Snapshot;
