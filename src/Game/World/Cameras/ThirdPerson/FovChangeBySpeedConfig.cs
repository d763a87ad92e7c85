namespace Veyra.World.Cameras;

/// A band of speeds over which the view widens.
public sealed class FovChangeBySpeedConfig
{
    public float MinSpeed;
    public float MaxSpeed;

    /// Degrees for each unit of speed.
    public float DeltaFov;

    /// What the view may have in this band.
    public float MaxFov = 80;
}
