using Engine.Drawing;

namespace GameTests;

public class HeatTests
{
    readonly ManualClock clock = new();
    readonly Readings readings = new();

    /// <summary>
    /// The device has this thermal status and temperature for some seconds. Expected are the frame limit, the shadow distance in metres,
    /// and smooth edges.
    /// </summary>
    [Theory]
    [InlineData(3, 45, 12, 60, 64, true)]
    [InlineData(3, 45, 22, 30, 6.4f, false)]
    [InlineData(2, 44, 32, 30, 19.2f, true)]
    [InlineData(2, 40, 32, 60, 64, true)]
    [InlineData(1, 90, 32, 60, 64, true)]
    [InlineData(-1, 25, 32, 60, 64, true)]
    public void A_device_that_stays_hot_gets_simpler_graphics(int status, float temperature,
        int seconds, int frames, float shadows, bool smooth)
    {
        var loop = new GameLoop(clock);
        RenderQuality.ApplyRendererSettingsData(new RendererSettingsData(), PresetQuality.Medium);
        RenderQuality.ApplyFrameRate(FrameRate.High60);
        var heat = new ThermalAdaptiveManager(readings);
        (readings.Status, readings.Temperature) = (status, temperature);
        Run(seconds);
        Assert.Equal((frames, shadows, smooth), (loop.FrameLimit, Graphics.Quality.ShadowDistance, Graphics.Quality.SmoothEdges));

        // After cooling down the device draws as the player chose. A short cool moment isn't enough.
        (readings.Status, readings.Temperature) = (0, 30);
        Run(5);
        Assert.Equal(frames, loop.FrameLimit);
        Run(40);
        Assert.Equal((60, 64, true), (loop.FrameLimit, Graphics.Quality.ShadowDistance, Graphics.Quality.SmoothEdges));

        void Run(int time)
        {
            for (var i = 0; i < time * 4; i++)
            {
                clock.Advance(0.25);
                loop.Step();
                heat.Update();
            }
        }
    }

    sealed class Readings : IThermalReadings
    {
        internal int Status;
        internal float Temperature;

        public float GetBatteryTemperature() => Temperature;

        public int GetThermalStatus() => Status;
    }
}
