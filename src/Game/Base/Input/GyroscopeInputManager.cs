using Engine.Input;

namespace Veyra.Base.Input;

/// <summary>Turns the camera by the movement of the device, such as a gamepad or a phone. The player chooses when this is active.</summary>
public sealed class GyroscopeInputManager
{
    /// <summary>Largest plausible turn per frame in degrees. Larger values are measuring errors.</summary>
    const float Largest = 10;

    /// <summary>Factor between the turn of the device and that of the camera at the highest sensitivity, 100.</summary>
    const float WholeSensitivity = 0.6666667f;

    static readonly Lazy<GyroscopeInputManager> instance = new(() => new GyroscopeInputManager());

    /// <summary>The last three values. They are combined so that a single wrong value has no effect.</summary>
    readonly Vector2[] recentDeltas = new Vector2[3];

    int count;

    GyroscopeInputManager() => CurrentState = (GyroscopeState)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.GyroscopeEnabled, 0);

    public static GyroscopeInputManager Instance => instance.Value;

    public static bool IsSupported => Devices.HasGyroscope;

    public GyroscopeState CurrentState { get; private set; }

    public bool IsEnabled => CurrentState != GyroscopeState.Disabled;

    /// <summary>Sets when the gyroscope is used. Returns false without any change if no device has one.</summary>
    public bool SetGyroscopeState(GyroscopeState state)
    {
        if (state != GyroscopeState.Disabled && !IsSupported)
            return false;
        CurrentState = state;
        count = 0;
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.GyroscopeEnabled, (int)state);
        return true;
    }

    /// <summary>Returns the rotation for this frame in degrees, to the right and downwards.</summary>
    public Vector2 GetGyroDeltaPerFrame(bool isAiming)
    {
        if (!IsSupported || CurrentState == GyroscopeState.Disabled || CurrentState == GyroscopeState.AimOnly && !isAiming)
        {
            count = 0;
            return default;
        }
        var speed = Devices.Gyroscope;
        recentDeltas[count++ % 3] = new Vector2(-speed.Y, -speed.X) * (Time.Delta * Angles.ToDegrees);
        if (count < 3)
            return default;
        var (a, b, c) = (recentDeltas[0], recentDeltas[1], recentDeltas[2]);
        var median = Vector2.Max(Vector2.Min(a, b), Vector2.Min(Vector2.Max(a, b), c));
        if (!(MathF.Abs(median.X) <= Largest && MathF.Abs(median.Y) <= Largest))
            return default;
        return median * (PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.GyroscopeSensitivity, 100) * WholeSensitivity / 100);
    }
}
