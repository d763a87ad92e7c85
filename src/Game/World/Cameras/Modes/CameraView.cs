namespace Veyra.World.Cameras;

/// <summary>One view of a speaker in a dialogue.</summary>
public sealed class CameraView
{
    public string Name = "";

    /// <summary>Offset of the pivot from the middle of the speaker's head in metres, seen from the camera.</summary>
    public Vector3 PositionOffset;

    /// <summary>Pitch, and yaw relative to the speaker's direction, in degrees.</summary>
    public Vector2 RotationOffset;
    public float ArmLength = 1.5f;
    public float FieldOfView = 45;
}
