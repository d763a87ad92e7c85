namespace Veyra.World.Cameras;

public sealed class CameraBreathConfig : CameraCompConfigBase
{
    /// <summary>Speed of the movement from 0 to 1.</summary>
    public float frequency = 0.7f;
    public float octaves = 2;

    /// <summary>Amplitude of each octave of the noise, relative to the previous octave.</summary>
    public float holding = 0.2f;
}
