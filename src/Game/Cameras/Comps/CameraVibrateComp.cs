/*
 * Lifts and lowers pivot and camera in a fading sine wave while a registered source is within the
 * configured radius. Events fill the list of sources, OnUpdate works out the height, and Lift
 * applies it. Height remembers what is applied, so the wave can be taken back exactly.
 */
using Engine;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The ground trembles while something heavy is near.
public sealed class CameraVibrateComp : CameraCompBase
{
    readonly CameraVibrateConfig _config;
    readonly List<Transform> _vibrateSources = [];
    float time;

    public CameraVibrateComp(CameraKit cameraKit, CameraVibrateConfig config) : base(cameraKit)
    {
        _config = config;
        cameraKit.Placed += () => Height = 0;
        _subscribers.Add<Transform>(EventId.AddVibrateSource, _vibrateSources.Add);
        _subscribers.Add<Transform>(EventId.RemoveVibrateSource, source => _vibrateSources.Remove(source));
    }

    /// Metres that the camera is lifted now.
    public float Height { get; private set; }

    public override void OnEnable()
    {
        // Removals aren't heard while the component is off, so the old list can't be relied on.
        _vibrateSources.Clear();
        base.OnEnable();
    }

    public override void OnDisable()
    {
        base.OnDisable();
        // Takes back the lift that the last frame left, since no further update will do it.
        Lift(0);
    }

    public override void OnUpdate()
    {
        _vibrateSources.RemoveAll(static source => source.IsDestroyed);
        if (!IsSourceNear())
        {
            time = 0;
            Lift(0);
            return;
        }
        // The lift grows with the arm: at half the base length it is half the amplitude.
        var reach = _config.sineWaveAmplitude * _cameraKit.OriginalArmLength / _config.sineWaveAmplitudeBaseArmLength;
        Lift(DampingSinWave(time, reach, _config.sineWaveFrequency, _config.sineWaveDampingCoefficient));
        // After its duration the wave starts again at full strength, for as long as a source is
        // near.
        time = time < _config.vibrationDuration ? time + Time.Delta : 0;
    }

    static float DampingSinWave(float time, float amplitude, float frequency, float dampingCoefficient) =>
        MathF.Sin(time * frequency) * amplitude * MathF.Exp(-dampingCoefficient * time);

    bool IsSourceNear()
    {
        foreach (var source in _vibrateSources)
            if (Vector3.Distance(source.Position, _cameraKit.CameraTrans.Position) < _config.vibrationPerceptionRadius)
                return true;
        return false;
    }

    void Lift(float height)
    {
        if (height == Height)
            return;
        // Pivot and camera move by the same difference: from 0.1 to 0.3 both rise by 0.2, and the
        // view keeps its direction.
        var change = Vector3.UnitY * (height - Height);
        Height = height;
        _cameraKit.PivotPosition += change;
        _cameraKit.CameraTrans.Position += change;
    }
}
