/*
 * Collects the transforms from a vehicle's updates in a snapshot queue, which exists from the
 * first such update until the reset.
 */
using Veyra.Protocol;

namespace Veyra.World.Entities;

public partial class VehicleData
{
    /// Where others are seen to drive it.
    public TransformSnapshotQueue? TransformQueue { get; private set; }

    partial void OnUpdated(VehicleDataUpdate message)
    {
        if (message.Transform is not { } place)
            return;
        if (TransformQueue == null)
        {
            TransformQueue = Create<TransformSnapshotQueue>();
            TransformQueue.Attach(this);
        }
        TransformQueue.AddSnapshot(DataManager.Interpolation.RemoteTimeStamp, place.Position.ToVec3(), place.Rotate.ToQuaternion());
    }

    partial void OnReset()
    {
        TransformQueue?.Dispose();
        // Null makes the next transform create a new queue instead of adding to the disposed one.
        TransformQueue = null;
    }
}
