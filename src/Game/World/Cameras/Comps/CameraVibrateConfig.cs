namespace Veyra.World.Cameras;

/// Metres and seconds.
public sealed class CameraVibrateConfig : CameraCompConfigBase
{
    public float vibrationPerceptionRadius = 15;

    /// The wave begins anew after this.
    public float vibrationDuration = 0.6f;

    /// Radians a second.
    public float sineWaveFrequency = 40;
    public float sineWaveAmplitude = 0.02f;

    /// At this arm length the amplitude holds; a longer arm swings wider.
    public float sineWaveAmplitudeBaseArmLength = 3;
    public float sineWaveDampingCoefficient = 5;
}
