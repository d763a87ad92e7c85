using Engine.Input;

namespace Veyra.Base.Input;

/// Looking around by turning the device: a gamepad, a telephone. The player says when it counts.
public sealed class GyroscopeInputManager
{
    /// Degrees in a frame. More is a fault of the device.
    const float Largest = 10;

    /// As much of a turn as the player's setting of 100 takes over.
    const float WholeSensitivity = 0.6666667f;

    static readonly Lazy<GyroscopeInputManager> instance = new(() => new GyroscopeInputManager());

    /// The last three, so that one wrong value doesn't show.
    readonly Vector2[] recentDeltas = new Vector2[3];
    int count;

    GyroscopeInputManager() => CurrentState = (GyroscopeState)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.GyroscopeEnabled, 0);

    public static GyroscopeInputManager Instance => instance.Value;

    public static bool IsSupported => Devices.HasGyroscope;

    public GyroscopeState CurrentState { get; private set; }

    public bool IsEnabled => CurrentState != GyroscopeState.Disabled;

    /// False, and nothing changes, when no device can do it.
    public bool SetGyroscopeState(GyroscopeState state)
    {
        if (state != GyroscopeState.Disabled && !IsSupported)
            return false;
        CurrentState = state;
        count = 0;
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.GyroscopeEnabled, (int)state);
        return true;
    }

    /// Degrees to turn right and down in this frame.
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
