namespace Veyra.World.Cameras;

/// A fixed view. Angles are pitch, yaw and roll in degrees.
public sealed class CameraShot
{
    public Vector3 position;
    public Vector3 angles;
    public float fov = 40;
}
