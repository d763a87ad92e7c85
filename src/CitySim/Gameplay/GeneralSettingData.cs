namespace CitySim.Gameplay;

/// <summary>
/// Settings of the small game within the simulation, for worlds without another game. It only runs in worlds that have these settings.
/// </summary>
public sealed record GeneralSettingData
{
    public ShootDirectionSource ShootDirectionSource { get; init; } = ShootDirectionSource.CrossHair;

    /// <summary>Distance in metres within which the crosshair snaps to a target.</summary>
    public float MaxTargetDistance { get; init; } = 12;

    /// <summary>Angle in degrees within which the crosshair snaps to a target.</summary>
    public float MaxCaptureAngle { get; init; } = 15;

    /// <summary>Distance in metres of the crosshair without a target.</summary>
    public float DefaultAimPointDistance { get; init; } = 4;

    /// <summary>Height in metres of the crosshair above the ground.</summary>
    public float DefaultAimPointYPosition { get; init; } = 0.2f;
}
