namespace CitySim.Core;

/// In metres from the player's camera.
public sealed record CullConfig
{
    /// Farther away there is no life.
    public float MaxDistance { get; init; } = 300;

    /// What is nearer can be seen well: nothing begins or ends there.
    public float VisibleDistance { get; init; } = 150;

    public CullState StateAt(float squaredDistance) =>
        squaredDistance < VisibleDistance * VisibleDistance ? CullState.InViewOfCamera
        : squaredDistance < MaxDistance * MaxDistance ? CullState.CloseToCamera
        : CullState.Culled;
}
