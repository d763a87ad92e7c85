namespace Veyra.World.Cameras;

/// <summary>Position of the camera relative to its target: the distance to a pivot, and the angles. In metres and degrees.</summary>
public readonly record struct CameraPlacement(float VerticalAngle, Vector3 PivotOffset, float ArmLength)
{
    /// <summary>Yaw relative to the target's direction; null keeps the current one.</summary>
    public float? HorizontalAngle { get; init; }

    /// <summary>True if the pivot's offset is relative to the camera's direction instead of the target's.</summary>
    public bool InScreenSpace { get; init; }
}
