namespace Veyra.World.Cameras;

/// Metres and degrees.
public sealed class CameraOcclusionDetectionConfig : CameraCompConfigBase
{
    public string[] collisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings", "NpcCar", "Car", "RemoteCar"];

    /// Things with these tags hide nobody.
    public string[] CameraOcclusionExclusionTag = [];

    /// Of the ball that must fit between target and camera.
    public float sphereCastRadius = 0.18f;

    /// What the camera keeps from what it stops at.
    public float collisionRadius = 0.2f;

    /// Moves forward in time where both sides close in.
    public bool openOcclusionPrediction = true;

    /// How many rays look out to both sides, from which angle on, and how far apart.
    public int detectionRayCount = 4;
    public float detectionRaySpreadAngleMin = 30;
    public float detectionRayIntervalAngle = 15;

    /// The ray that measures how near the side is.
    public float offsetRaySpreadAngle = 30;
    public float cameraCollisionOffset = 0.2f;

    /// Nearer than this, with a minus, it doesn't go.
    public float minimumOffsetToPivot = -1;
    public float cameraForwardSmoothDampTime = 0.3f;
}
