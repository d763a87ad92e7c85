using Engine.Assets;

namespace Veyra.World.Cameras;

/// The view of a player who has been away for a while.
public sealed class TpsCameraHangUpConfig : DataAsset
{
    public TpsCameraConfig CameraConfig = new()
        { CameraStateConfigs = new() { [PlayerCameraStateEnums.HangUp] = new CameraState { Distance = 4.5f, RightTargetOffset = 0 } } };

    /// Degrees a second.
    public float AutoRotationHorSpeed = 6;

    /// The pitch that it comes to, and the share of the way in a second.
    public float targetyAngle = 10;
    public float AutoRotationVerSpeed = 1;
}
