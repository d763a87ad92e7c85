using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Switches the lights of shops and signs on and off by the time of day.</summary>
public sealed class NightDriver : WeatherModuleBase
{
    /// <summary>Seconds that it takes to switch a group of lights.</summary>
    const float Fade = 2;

    /// <summary>Closed shops keep some light on.</summary>
    const float Darkest = 0.85f;

    const string Signs = "Signs", Shops = "Shops";

    float signs = -1, shops = -1;

    internal List<NightData> Groups { get; set; } = [];

    public override void Tick(in WeatherMoment weather, ref Daylight light)
    {
        Approach(ref signs, Signs);
        Approach(ref shops, Shops);
        light = light with { DarkSigns = 1 - signs, DarkShops = (1 - shops) * Darkest };
    }

    /// <summary>Makes the lights reach their state without a transition at the next update.</summary>
    internal void Leap() => signs = shops = -1;

    void Approach(ref float lit, string name)
    {
        var wanted = IsActive(name) ? 1 : 0;
        var step = lit < 0 ? 1 : Time.Delta / Fade;
        lit = Math.Clamp(wanted, Math.Max(lit, 0) - step, Math.Max(lit, 0) + step);
    }

    /// <summary>Returns whether a group of lights is on. A group without hours is always on.</summary>
    bool IsActive(string name)
    {
        foreach (var group in Groups)
            if (group.strLayer == name)
                return group.IsActive(WeatherTimeModule.timeOfDay);
        return true;
    }
}
