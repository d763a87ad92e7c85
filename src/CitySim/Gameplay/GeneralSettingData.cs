namespace CitySim.Gameplay;

/// The small game within the simulation, for worlds that have no other one: nothing of it runs until a world has these settings.
public sealed record GeneralSettingData
{
    public ShootDirectionSource ShootDirectionSource { get; init; } = ShootDirectionSource.CrossHair;

    /// Metres and degrees within which the crosshair jumps to somebody.
    public float MaxTargetDistance { get; init; } = 12;

    public float MaxCaptureAngle { get; init; } = 15;

    /// Metres to the crosshair when nobody is there, and above the ground.
    public float DefaultAimPointDistance { get; init; } = 4;

    public float DefaultAimPointYPosition { get; init; } = 0.2f;
}
