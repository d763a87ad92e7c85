using Engine.Assets;

namespace Veyra.World.Cameras;

/// The player's own view, for each of his states. In a state that is left out it stays as it was.
public sealed class TpsCameraConfig : DataAsset
{
    public string[] CameraCollisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings", "NpcCar", "Car", "RemoteCar"];

    /// What it keeps from walls.
    public float ColliderDistanceOffset = 0.05f;

    /// Metres a second towards the player, before something comes between.
    public float CameraEnterCollisionSpeed = 12;

    /// Metres a second away from the player again, when what was between is gone.
    public float CameraExitCollisionSpeed = 8;

    /// Seconds before it moves away again, so that it doesn't pump behind a row of posts.
    public float CameraEnterCollisionWaitTime = 0.5f;

    /// Turns behind a player on foot who has left the view alone for so many seconds, by so many degrees a second at the most.
    public bool EnableAutoRotator;
    public float AutoRotateTime = 5;
    public float AutoRotationSpeed = 40;

    public bool InvertHorizontal;
    public bool InvertVertical;
    public Dictionary<PlayerCameraStateEnums, CameraState> CameraStateConfigs = new()
        { [PlayerCameraStateEnums.Normal] = new CameraState() };

    /// Changes that are quicker or slower than the others.
    public TPSCameraTransitionParam[] CameraTransitionParams = [];
}
