namespace Veyra.World.Cameras;

/// Where the camera stands towards its target: so far behind a pivot. Degrees and metres.
public readonly record struct CameraPlacement(float VerticalAngle, Vector3 PivotOffset, float ArmLength)
{
    /// From the way the target faces; null keeps the camera's own way.
    public float? HorizontalAngle { get; init; }

    /// The pivot lies to the side as the camera sees it, not as the target stands.
    public bool InScreenSpace { get; init; }
}
