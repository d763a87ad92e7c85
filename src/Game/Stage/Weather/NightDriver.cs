using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// Shops close and signs go out, each at an hour of its own.
public sealed class NightDriver : WeatherModuleBase
{
    /// Seconds in which a light comes or goes.
    const float Fade = 2;

    /// Closed shops leave a little light on.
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

    /// As it is now, without a way there.
    internal void Leap() => signs = shops = -1;

    void Approach(ref float lit, string name)
    {
        var wanted = IsActive(name) ? 1 : 0;
        var step = lit < 0 ? 1 : Time.Delta / Fade;
        lit = Math.Clamp(wanted, Math.Max(lit, 0) - step, Math.Max(lit, 0) + step);
    }

    /// What has no hours is always on.
    bool IsActive(string name)
    {
        foreach (var group in Groups)
            if (group.strLayer == name)
                return group.IsActive(WeatherTimeModule.timeOfDay);
        return true;
    }
}
