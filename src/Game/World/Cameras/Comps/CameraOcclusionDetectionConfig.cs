namespace Veyra.World.Cameras;

/// <summary>Settings for keeping the view free. Lengths are in metres, angles in degrees.</summary>
public sealed class CameraOcclusionDetectionConfig : CameraCompConfigBase
{
    public string[] collisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings", "NpcCar", "Car", "RemoteCar"];

    /// <summary>Tags of objects that don't block the view.</summary>
    public string[] CameraOcclusionExclusionTag = [];

    /// <summary>Radius of the sphere that must fit between target and camera.</summary>
    public float sphereCastRadius = 0.18f;

    /// <summary>Distance that the camera keeps from obstacles.</summary>
    public float collisionRadius = 0.2f;

    /// <summary>Moves the camera forward early when obstacles approach on both sides.</summary>
    public bool openOcclusionPrediction = true;

    /// <summary>Number of rays that look for approaching obstacles, half on each side.</summary>
    public int detectionRayCount = 4;

    /// <summary>Angle between the first two rays.</summary>
    public float detectionRaySpreadAngleMin = 30;

    /// <summary>Angle between neighbouring rays on one side.</summary>
    public float detectionRayIntervalAngle = 15;

    /// <summary>Angle between the two rays that measure the distance of obstacles on each side.</summary>
    public float offsetRaySpreadAngle = 30;
    public float cameraCollisionOffset = 0.2f;

    /// <summary>Smallest distance between camera and pivot, as a negative number.</summary>
    public float minimumOffsetToPivot = -1;
    public float cameraForwardSmoothDampTime = 0.3f;
}
