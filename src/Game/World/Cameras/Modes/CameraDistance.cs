namespace Veyra.World.Cameras;

/// One of the distances between which the player may choose.
public sealed class CameraDistance
{
    public Vector3 pivotLocalPosition = new(0.28f, 1.62f, 0);
    public float armLength = 3.6f;
    public float fov = 52;
}
