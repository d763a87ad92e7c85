/*
 * Blends two snapshots for display: position and rotation change gradually, while the state stays
 * that of the earlier snapshot until t reaches 1.
 */
using System.Numerics;

namespace Veyra.Stage.Entities;

public record struct TransformSnapshotLocal(double remoteTime, double localTime, Vector3 position, Quaternion rotation, int state)
    : Snapshot
{
    /// <summary>
    /// Both times of the result are 0, so it can't serve as an entry in a buffer sorted by time.
    /// </summary>
    public static TransformSnapshotLocal Interpolate(in TransformSnapshotLocal from, in TransformSnapshotLocal to, double t) =>
        new(0, 0, Vector3.Lerp(from.position, to.position, (float)t), Quaternion.Slerp(from.rotation, to.rotation, (float)t), t < 1
            ? from.state : to.state);
}
