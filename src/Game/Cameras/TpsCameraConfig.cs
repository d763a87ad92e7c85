using Engine.Assets;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The camera behind somebody, for each of his states. States that are left out look as Normal does.
public sealed class TpsCameraConfig : DataAsset
{
    /// What it keeps from walls.
    public float ColliderDistanceOffest = 0.05f;

    /// Metres a second towards the player when something comes between, and away again when it is gone.
    public float CameraEnterCollisionSpeed = 8;
    public float CameraExitCollisionSpeed = 8;

    /// Seconds before it moves away again, so that it doesn't pump behind a row of posts.
    public float CameraEnterCollisionWaitTime = 0.5f;

    public bool InvertHorizontal;
    public bool InvertVertical;
    public Dictionary<PlayerCameraStateEnums, CameraState> CameraStateConfigs = [];
}
