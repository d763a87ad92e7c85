using System.Numerics;
using Engine.Input;

namespace GameTests;

public class GyroscopeTests
{
    readonly ManualClock clock = new();

    /// <summary>
    /// The speeds are radians a second of a turn to the left, one for each frame. The view must then have turned by this many degrees to
    /// the right.
    /// </summary>
    [Theory]
    [InlineData(GyroscopeState.Disabled, true, 0, 1d, 1d, 1d)]
    [InlineData(GyroscopeState.AimOnly, false, 0, 1d, 1d, 1d)]
    [InlineData(GyroscopeState.AimOnly, true, -0.76, 1d, 1d, 1d)]
    [InlineData(GyroscopeState.AlwaysEnabled, false, -0.76, 1d, 50d, 1d)]
    [InlineData(GyroscopeState.AlwaysEnabled, false, 0, 50d, 50d, 50d)]
    public void Turning_the_device_turns_the_view(GyroscopeState state, bool isAiming, double turn, params double[] speeds)
    {
        var loop = new GameLoop(clock);
        var gyroscope = GyroscopeInputManager.Instance;
        var last = Vector2.Zero;
        Feed(0);
        Assert.True(gyroscope.SetGyroscopeState(GyroscopeState.Disabled) && gyroscope.SetGyroscopeState(state));
        foreach (var speed in speeds)
        {
            Feed((float)speed);
            last = gyroscope.GetGyroDeltaPerFrame(isAiming);
        }
        Assert.Equal(turn, last.X, 2);

        void Feed(float speed)
        {
            Devices.Feed(new InputEvent(InputKind.Gyroscope) { Turning = new Vector3(0, speed, 0) });
            Devices.BeginFrame();
            clock.Advance(0.02);
            loop.Step();
        }
    }
}
