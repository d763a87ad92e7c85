using Engine.Assets;

namespace Veyra.World.Cameras;

/// The view at the wheel.
public sealed class TpsCameraDriveConfig : DataAsset
{
    public TpsCameraConfig CameraConfig = new()
    {
        CameraStateConfigs = new()
        {
            [PlayerCameraStateEnums.DrivingCar] = new CameraState
            { Distance = 6, CameraFieldOfView = 55, RightTargetOffset = 0, UpTargetOffset = 0.3f },
            [PlayerCameraStateEnums.DrivingFire] = new CameraState
            { Distance = 5, CameraFieldOfView = 50, RightTargetOffset = 0.4f, UpTargetOffset = 0.3f },
        },
    };

    /// Distance, height and limits come from the vehicle's row in the tables.
    public bool IsUseExcelData = true;
    public FovChangeBySpeedConfig[] FovChangeBySpeedConfigs = [];
    public MoveSpeedChangeBySpeedConfig[] MoveSpeedChangeBySpeedConfigs = [];

    /// Seconds without a touch of the mouse before the view swings back behind the vehicle.
    public float ResetRotationWaitTime = 2;

    /// Hundredths of the way in a second for each unit of speed.
    public float AutoHorizontalRotationSpeed = 8;
    public float AutoVerticalRotationSpeed = 5;

    /// The pitch that it swings to.
    public float ResetTargetVertical = 10;
}
