namespace Veyra.World.Cameras;

/// <summary>The wave of a shake along one axis. Its time goes from 0 to 1.</summary>
public sealed class ShakeData
{
    public EShakeType shakeType;

    /// <summary>Amplitude in metres, or in degrees for the roll.</summary>
    public float magnitude;

    /// <summary>Radians by which the phase of the wave advances during the whole shake.</summary>
    public float speed;
    public float phaseShift = 1;

    /// <summary>Time from which the wave becomes weaker.</summary>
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
