/*
 * Moves the pivot and the camera up and down in a fading sine wave while a registered source is
 * close to the camera. Events fill the list of sources, OnUpdate computes the wave's height, and
 * Lift applies the difference to Height.
 */
namespace Veyra.World.Cameras;

/// <summary>Shakes the camera vertically while a heavy object is near.</summary>
public sealed class CameraVibrateComp : CameraCompBase
{
    readonly CameraVibrateConfig config;
    readonly List<Transform> vibrateSources = [];
    float time;

    public CameraVibrateComp(CameraKit cameraKit, CameraVibrateConfig config) : base(cameraKit)
    {
        this.config = config;
        cameraKit.Placed += () => Height = 0;
        Listen(CameraEvents.AddVibrateSource, vibrateSources.Add);
        Listen(CameraEvents.RemoveVibrateSource, source => vibrateSources.Remove(source));
    }

    /// <summary>Current height offset in metres.</summary>
    public float Height { get; private set; }

    public override void OnEnable()
    {
        // Sources don't outlast a new activation and must be added again afterwards.
        vibrateSources.Clear();
        base.OnEnable();
    }

    public override void OnDisable()
    {
        base.OnDisable();
        Lift(0);
    }

    public override void OnUpdate()
    {
        // Must come first, because IsSourceNear reads the position of the remaining sources.
        vibrateSources.RemoveAll(static source => source.IsDestroyed);
        if (!IsSourceNear())
        {
            // The next wave then starts at sin(0) = 0, without a jump.
            time = 0;
            Lift(0);
            return;
        }
        var reach = config.sineWaveAmplitude * cameraKit.OriginalArmLength / config.sineWaveAmplitudeBaseArmLength;
        Lift(DampingSinWave(time, reach, config.sineWaveFrequency, config.sineWaveDampingCoefficient));
        // Going back to 0 also resets the damping, so the vibration comes in repeated pulses while
        // a source stays near.
        time = time < config.vibrationDuration ? time + Time.Delta : 0;
    }

    static float DampingSinWave(float time, float amplitude, float frequency, float dampingCoefficient) =>
        MathF.Sin(time * frequency) * amplitude * MathF.Exp(-dampingCoefficient * time);

    bool IsSourceNear()
    {
        foreach (var source in vibrateSources)
            if (Vector3.Distance(source.Position, cameraKit.CameraTrans.Position) < config.vibrationPerceptionRadius)
                return true;
        return false;
    }

    void Lift(float height)
    {
        if (height == Height)
            return;
        var change = Vector3.UnitY * (height - Height);
        Height = height;
        // Pivot and camera move by the same amount, which keeps the arm's length and direction.
        cameraKit.PivotPosition += change;
        cameraKit.CameraTrans.Position += change;
    }
}
