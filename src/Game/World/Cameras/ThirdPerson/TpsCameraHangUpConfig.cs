using Engine.Assets;

namespace Veyra.World.Cameras;

/// <summary>Settings of the view around an idle player.</summary>
public sealed class TpsCameraHangUpConfig : DataAsset
{
    public TpsCameraConfig CameraConfig = new()
        { CameraStateConfigs = new() { [PlayerCameraStateEnums.HangUp] = new CameraState { Distance = 4.5f, RightTargetOffset = 0 } } };

    /// <summary>Speed of the horizontal movement in degrees per second.</summary>
    public float AutoRotationHorSpeed = 6;

    /// <summary>Pitch in degrees that the view approaches.</summary>
    public float targetyAngle = 10;

    /// <summary>Rate at which the view approaches its pitch, per second.</summary>
    public float AutoRotationVerSpeed = 1;
}
