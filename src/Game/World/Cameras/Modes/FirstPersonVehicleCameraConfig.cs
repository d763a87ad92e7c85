/*
 * Supplies FirstPersonVehicleMode with the eye offset, arm length and follow settings.
 */
using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class FirstPersonVehicleCameraConfig : DataAsset
{
    public Vector3 relativePosToHead = new(0, 0.08f, 0.12f);
    public float armLength;
    public CameraFollowTargetConfig cameraFollowTargetConfig = new();
}
