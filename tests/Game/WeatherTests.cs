/*
 * Plays a short weather plan on a hand-driven clock and watches the daylight that results. The
 * assets, the event, loader and day time managers and the weather are set up in that order, and
 * then the server's time is set. From there Pass runs frames and fails at any sudden change of
 * light, so the checks between its calls need only look at where the light has arrived.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using EngineTests;

namespace GameTests;

public class WeatherTests
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public WeatherTests() => loop = new GameLoop(clock);

    /// <summary>On the server's clock a minute of sun is followed by two minutes of rain.</summary>
    [Fact]
    public async Task The_light_changes_gradually_with_the_weather()
    {
        var assets = new MemoryAssets();
        // The spells add up to three minutes. In winter type 3 takes the place of type 2, which
        // the end of the test relies on.
        assets.Add("Config/Weather/Weather.asset", "data", """
            { "$type": "WeatherVolumes",
              "volumes": [{ "weatherType": 1 },
                  { "weatherType": 2, "directLightIntensityModifier": 0.1, "cloudCoverage": 1, "rainDensity": 1 },
                           { "weatherType": 3, "cloudCoverage": 1, "snow": 1 }],
              "spells": [{ "weatherType": 1, "minutes": 1 }, { "weatherType": 2, "minutes": 2, "winterType": 3 }] }
            """);
        AssetStore.Open("weather", assets);
        Define.projectType = EProjectType.Bundle;
        await EventManager.CreateInstance();
        await LoaderManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        var created = WeatherProxy.CreateInstance();
        // Nothing else runs the loop, so the frames are stepped here until the weather is ready.
        while (!created.IsCompleted)
            loop.Step();
        // This machine's clock is decades ahead of the server's.
        DayTimeManager.ProcessNetData(new() { NowDayTime = 121 * 86400 + 43200, TimeRatio = 24 }, 50_000);
        Assert.Equal(12, DayTimeManager.Hour);

        // The server's clock starts at 50 s, so this ends at 59 s, just before the sunny minute is
        // over. The next 20 s lead to 79 s, which is 19 s into the rain, while the light is still
        // changing.
        Pass(9);
        var sunny = Graphics.Daylight.Sun.X;
        Assert.Equal(1, WeatherProxy.GetCurrentWeatherType());
        Pass(20);
        Assert.Equal(2, WeatherProxy.GetCurrentWeatherType());
        var halfway = Graphics.Daylight.Sun.X;
        Assert.InRange(halfway, sunny * 0.2f, sunny * 0.9f);
        WeatherProxy.ChangeWeather(1);
        Pass(5);
        WeatherProxy.ChangeWeather(2);
        Pass(45);
        // Rain lets a tenth of the direct light through, so by now the change must be nearly
        // complete.
        Assert.InRange(Graphics.Daylight.Sun.X, 0, sunny * 0.12f);

        // The earlier frames have done any work that is needed just once. Pass itself is measured
        // too, so it must not allocate either.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Pass(5);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        // On the first of January the rain has turned into snow, which covers the ground.
        DayTimeManager.SetDayTime(43200);
        // Pass isn't used here, since the date has just jumped from day 121 to day 0. The 42 s end
        // at about 176 s, still within the spell that lasts until 180 s.
        for (var i = 0; i < 42 * 30; i++)
        {
            clock.Advance(1 / 30f);
            loop.Step();
        }
        Assert.Equal(3, WeatherProxy.GetCurrentWeatherType());
        Assert.InRange(Graphics.Daylight.Snow, 0.99f, 1);
    }

    void Pass(float seconds)
    {
        for (var i = 0; i < seconds * 30; i++)
        {
            var sun = Graphics.Daylight.Sun;
            var above = Graphics.Daylight.Above;
            clock.Advance(1 / 30f);
            loop.Step();
            // The first frames are left out, as the light is only being set up then.
            if (Time.Frame > 2 && Vector3.Distance(sun, Graphics.Daylight.Sun) + Vector3.Distance(above, Graphics.Daylight.Above) > 0.005f)
                Assert.Fail($"The light jumps in frame {Time.Frame}.");
        }
    }
}
