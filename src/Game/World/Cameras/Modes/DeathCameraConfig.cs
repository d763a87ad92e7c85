using Engine.Assets;

namespace Veyra.World.Cameras;

/// Metres and seconds.
public sealed class DeathCameraConfig : DataAsset
{
    public float armLength = 1.8f;

    /// The glide to the head, and how long the view stays unsteady after it.
    public float focusPointSwitchDuration = 1.2f;
    public EaseType focusPointSwitchEaseType = EaseType.CubicOut;
    public float unsteadyDuration = 3;

    /// How wide it wanders at first and at last.
    public float maxShakeRange = 0.12f;
    public float minShakeRange = 0.01f;

    /// Radians a second.
    public float shakeSpeed = 1.6f;
}
