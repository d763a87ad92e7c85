namespace Veyra.World.Cameras;

/// One wave of a shake. Its time runs from 0 to 1.
public sealed class ShakeData
{
    public EShakeType shakeType;

    /// Metres, or degrees of roll.
    public float magnitude;

    /// Radians over the whole time.
    public float speed;
    public float phaseShift = 1;

    /// From this time on it fades; at strength 1 it ends there.
    public float decayTime;
    public float decayStrength;
    public Curve? customCurve;

    internal float At(float time)
    {
        var phase = phaseShift + time * speed;
        var wave = shakeType switch
        {
            EShakeType.Smooth => MathF.Sin(phase) + MathF.Cos(phase),
            EShakeType.PerlinNoise => GradientNoise.At(phase, phase),
            EShakeType.SinDecay => MathF.Sin(phase),
            _ => customCurve?.Evaluate(time) ?? 0,
        };
        return wave * magnitude * (time < decayTime ? 1 : (1 - time) * (1 - decayStrength));
    }
}
