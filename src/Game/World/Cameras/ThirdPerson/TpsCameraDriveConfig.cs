using Engine.Assets;

namespace Veyra.World.Cameras;

/// <summary>Settings of the view in vehicles.</summary>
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

    /// <summary>True if distance, height and limits come from the vehicle's table row.</summary>
    public bool IsUseExcelData = true;
    public FovChangeBySpeedConfig[] FovChangeBySpeedConfigs = [];
    public MoveSpeedChangeBySpeedConfig[] MoveSpeedChangeBySpeedConfigs = [];

    /// <summary>Seconds without mouse input before the view turns back behind the vehicle.</summary>
    public float ResetRotationWaitTime = 2;

    /// <summary>Rate at which the view turns back horizontally: hundredths per second for each km/h of the vehicle's speed.</summary>
    public float AutoHorizontalRotationSpeed = 8;

    /// <summary>Rate at which the view turns back vertically: hundredths per second for each km/h of the vehicle's speed.</summary>
    public float AutoVerticalRotationSpeed = 5;

    /// <summary>Pitch in degrees to which the view returns.</summary>
    public float ResetTargetVertical = 10;
}
