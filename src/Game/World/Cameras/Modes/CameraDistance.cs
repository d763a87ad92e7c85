namespace Veyra.World.Cameras;

/// <summary>One of the camera distances that the player can choose.</summary>
public sealed class CameraDistance
{
    public Vector3 pivotLocalPosition = new(0.28f, 1.62f, 0);
    public float armLength = 3.6f;
    public float fov = 52;
}
