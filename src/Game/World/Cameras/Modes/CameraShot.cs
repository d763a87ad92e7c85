namespace Veyra.World.Cameras;

/// <summary>A fixed view. The angles are pitch, yaw and roll in degrees.</summary>
public sealed class CameraShot
{
    public Vector3 position;
    public Vector3 angles;
    public float fov = 40;
}
