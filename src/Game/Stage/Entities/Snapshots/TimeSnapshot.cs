namespace Veyra.World.Entities;

public record struct TimeSnapshot(double remoteTime, double localTime) : Snapshot;
