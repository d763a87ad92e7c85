namespace Veyra.World.Cameras;

/// <summary>Settings of the vibration. Lengths are in metres, times in seconds.</summary>
public sealed class CameraVibrateConfig : CameraCompConfigBase
{
    public float vibrationPerceptionRadius = 15;

    /// <summary>Seconds after which the wave starts again.</summary>
    public float vibrationDuration = 0.6f;

    /// <summary>Frequency in radians per second.</summary>
    public float sineWaveFrequency = 40;
    public float sineWaveAmplitude = 0.02f;

    /// <summary>
    /// Length of the camera's arm in metres at which the vibration has the set amplitude. The amplitude grows in proportion to the arm.
    /// </summary>
    public float sineWaveAmplitudeBaseArmLength = 3;
    public float sineWaveDampingCoefficient = 5;
}
