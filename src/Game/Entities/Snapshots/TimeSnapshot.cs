/*
 * Pairs a remote time with a local one, without further payload.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public record struct TimeSnapshot(double remoteTime, double localTime) : Snapshot;
