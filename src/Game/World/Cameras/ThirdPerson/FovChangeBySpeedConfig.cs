namespace Veyra.World.Cameras;

/// <summary>A range of speeds over which the field of view grows.</summary>
public sealed class FovChangeBySpeedConfig
{
    public float MinSpeed;
    public float MaxSpeed;

    /// <summary>Degrees by which the field of view grows for each km/h.</summary>
    public float DeltaFov;

    /// <summary>Largest field of view in this range, in degrees.</summary>
    public float MaxFov = 80;
}
