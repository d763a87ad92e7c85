namespace Veyra.World.Cameras;

public sealed class CameraBreathConfig : CameraCompConfigBase
{
    /// Nearer to 1 is quicker.
    public float frequency = 0.7f;
    public float octaves = 2;

    /// What each octave keeps of the one before.
    public float holding = 0.2f;
}
