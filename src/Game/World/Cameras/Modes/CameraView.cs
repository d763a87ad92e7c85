namespace Veyra.World.Cameras;

/// One way of looking at who speaks.
public sealed class CameraView
{
    public string Name = "";

    /// Of the pivot, as the camera sees him.
    public Vector3 PositionOffset;

    /// Pitch, and yaw from the way he faces.
    public Vector2 RotationOffset;
    public float ArmLength = 1.5f;
    public float FieldOfView = 45;
}
