namespace CitySim.Core;

/// <summary>Distances from the player's camera, in metres, at which the simulation changes its detail.</summary>
public sealed record CullConfig
{
    /// <summary>Nothing is simulated beyond this distance.</summary>
    public float MaxDistance { get; init; } = 300;

    /// <summary>Within this distance the player sees things well, so nothing appears or disappears there.</summary>
    public float VisibleDistance { get; init; } = 150;

    public CullState StateAt(float squaredDistance) =>
        squaredDistance < VisibleDistance * VisibleDistance ? CullState.InViewOfCamera
        : squaredDistance < MaxDistance * MaxDistance ? CullState.CloseToCamera
        : CullState.Culled;
}
