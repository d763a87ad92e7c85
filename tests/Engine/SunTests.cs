using System.Numerics;
using Engine.Drawing;

namespace EngineTests;

public class SunTests
{
    /// <summary>The sun's height above the horizon and its bearing clockwise from north, in degrees, by an almanac for 35° north.</summary>
    [Theory]
    [InlineData("midsummer", 172, 12, 78.4f, 180)]
    [InlineData("midwinter", 355, 12, 31.6f, 180)]
    [InlineData("spring morning", 79, 6, 0, 90)]
    [InlineData("summer evening", 172, 19.2f, 0, 299)]
    [InlineData("winter evening", 355, 16.8f, 0, 241)]
    [InlineData("winter midnight", 355, 0, -78.4f, 0)]
    public void The_suns_position_matches_the_date(string when, float day, float hour, float height, float bearing)
    {
        var sun = SunAndMoon.Sun(day, hour);
        Assert.True(MathF.Abs(MathF.Asin(sun.Y) * 180 / MathF.PI - height) < 1.5f, $"{when}: {sun}");
        Assert.True(Vector2.Distance(Vector2.Normalize(new Vector2(sun.X, sun.Z)), new Vector2(MathF.Sin(bearing * MathF.PI / 180),
            MathF.Cos(bearing * MathF.PI / 180))) < 0.03f, $"{when}: {sun}");
    }

    /// <summary>Goes through whole days in winter and summer. Neither light nor shadow may jump when the moon follows the sun.</summary>
    [Fact]
    public void The_light_changes_only_a_little_in_a_second()
    {
        foreach (var day in new[] { 0, 80, 172 })
        {
            var before = Daylight.At(0, day);
            for (var hour = 0f; hour < 24; hour += 1 / 150f)
            {
                var now = Daylight.At(hour, day);
                var change = Vector3.Distance(before.Sun, now.Sun) + Vector3.Distance(before.Above, now.Above)
                    + Vector3.Distance(before.Horizon, now.Horizon) + Vector4.Distance(before.Halo, now.Halo) * now.Halo.W;
                Assert.True(change < 0.06f, $"Day {day}, {hour:0.00}: {change}");
                if (now.Sun != Vector3.Zero && before.Sun != Vector3.Zero)
                    Assert.True(Vector3.Distance(before.SunDirection, now.SunDirection) < 0.01f, $"Day {day}, {hour:0.00}: shadows jump.");
                before = now;
            }
        }
    }
}
