/*
 * Exposes values of the object's nested snapshots directly, with 0 or a zero vector while a
 * snapshot is missing.
 */
namespace Veyra.Stage.Entities;

public partial class NetObjectData : IPosition, IEulerAngle
{
    public int SceneObjCfgId => ObjectSnapshotData?.SceneObjCfgId ?? 0;

    public Vector3 Position => TransformSnapShotData?.Position ?? default;

    public Vector3 EulerAngle => TransformSnapShotData?.EulerAngle ?? default;
}
