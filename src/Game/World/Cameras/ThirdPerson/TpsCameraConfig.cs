using Engine.Assets;

namespace Veyra.World.Cameras;

/// <summary>Settings of the player's own view for each state. A state without settings keeps those of the previous state.</summary>
public sealed class TpsCameraConfig : DataAsset
{
    public string[] CameraCollisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings", "NpcCar", "Car", "RemoteCar"];

    /// <summary>Distance in metres that the camera keeps from walls.</summary>
    public float ColliderDistanceOffset = 0.05f;

    /// <summary>Speed in metres per second at which the camera moves closer before an obstacle reaches it.</summary>
    public float CameraEnterCollisionSpeed = 12;

    /// <summary>Speed in metres per second at which the camera moves back after an obstacle.</summary>
    public float CameraExitCollisionSpeed = 8;

    /// <summary>Seconds before the camera moves back, so that it doesn't move in and out behind a row of posts.</summary>
    public float CameraEnterCollisionWaitTime = 0.5f;

    /// <summary>
    /// Turns the camera behind a player on foot after <see cref="AutoRotateTime"/> seconds without input, by at most <see
    /// cref="AutoRotationSpeed"/> degrees per second.
    /// </summary>
    public bool EnableAutoRotator;
    public float AutoRotateTime = 5;
    public float AutoRotationSpeed = 40;

    public bool InvertHorizontal;
    public bool InvertVertical;
    public Dictionary<PlayerCameraStateEnums, CameraState> CameraStateConfigs = new()
        { [PlayerCameraStateEnums.Normal] = new CameraState() };

    /// <summary>Changes of state with a speed of their own.</summary>
    public TPSCameraTransitionParam[] CameraTransitionParams = [];
}
