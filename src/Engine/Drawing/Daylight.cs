namespace Engine.Drawing;

/// <summary>
/// Describes all outdoor light at one time of day. Light colours are linear and may exceed 1; sky colours are sRGB from 0 to 1.
/// </summary>
public readonly record struct Daylight
{
    /// <summary>Direction towards the sun, or towards the moon at night.</summary>
    public Vector3 SunDirection { get; init; }

    public Vector3 Sun { get; init; }

    /// <summary>Light that a surface facing up receives from the sky.</summary>
    public Vector3 Above { get; init; }

    /// <summary>Light that a surface facing down receives from the ground.</summary>
    public Vector3 Below { get; init; }

    /// <summary>Horizontal direction towards the brightest side of the sky. Its length is the strength of that light.</summary>
    public Vector3 Aside { get; init; }

    /// <summary>The glow in the sky around the sun or moon: its colour, and its strength in W.</summary>
    public Vector4 Halo { get; init; }

    public Vector3 Zenith { get; init; }

    public Vector3 Horizon { get; init; }

    public Vector3 Haze { get; init; }

    /// <summary>Share of the light that haze absorbs per metre.</summary>
    public float HazeDensity { get; init; }

    public Vector3 Lamps { get; init; }

    /// <summary>Share of the windows that are lit, from 0 to 1.</summary>
    public float LitWindows { get; init; }

    /// <summary>Share of the signs that are switched off, from 0 to 1.</summary>
    public float DarkSigns { get; init; }

    /// <summary>Share of the shop windows that are dark, from 0 to 1.</summary>
    public float DarkShops { get; init; }

    /// <summary>Strength of signs, lamps and stars: 0 by day, 1 at night.</summary>
    public float Darkness { get; init; }

    /// <summary>Angle in radians by which the stars have turned around the celestial pole.</summary>
    public float StarsTurned { get; init; }

    /// <summary>Share of the sky that is covered by clouds, from 0 to 1.</summary>
    public float Overcast { get; init; }

    /// <summary>Wetness of the ground, from 0 to 1.</summary>
    public float Wetness { get; init; }

    /// <summary>Amount of snow on surfaces that face up, from 0 to 1.</summary>
    public float Snow { get; init; }

    public static readonly Daylight Noon = new()
    {
        SunDirection = Vector3.Normalize(new Vector3(.55f, 1.05f, -.45f)),
        Sun = new Vector3(1, .89f, .72f) * 1.16f,
        Above = new Vector3(.50f, .56f, .70f) * .92f,
        Below = new Vector3(.50f, .42f, .36f) * .78f,
        Halo = new Vector4(1, .94f, .85f, 1),
        Zenith = Seen(0x58A9E2),
        Horizon = Seen(0xD3ECF2),
        Haze = Seen(0xC9E0EA),
        HazeDensity = .00055f,
    };

    public static readonly Daylight Golden = new()
    {
        SunDirection = Vector3.Normalize(new Vector3(-.86f, .36f, .42f)),
        Sun = new Vector3(1, .61f, .30f) * 1.95f,
        Above = new Vector3(.46f, .47f, .66f) * .98f,
        Below = new Vector3(.54f, .36f, .29f) * .80f,
        Halo = new Vector4(1, .78f, .55f, .9f),
        Zenith = Seen(0x5E93D6),
        Horizon = Seen(0xFFD0A6),
        Haze = Seen(0xFBCDAA),
        HazeDensity = .0009f,
        Lamps = new Vector3(1, .62f, .3f) * .25f,
        LitWindows = .14f,
        Darkness = .15f,
    };

    public static readonly Daylight Night = new()
    {
        SunDirection = Vector3.Normalize(new Vector3(-.4f, .7f, -.5f)),
        Sun = new Vector3(.34f, .46f, .78f) * .22f,
        Above = new Vector3(.20f, .27f, .54f) * .46f,
        Below = new Vector3(.22f, .18f, .26f) * .30f,
        Halo = new Vector4(.66f, .77f, 1, .3f),
        Zenith = Seen(0x16234A),
        Horizon = Seen(0x4B4C7C),
        Haze = Seen(0x3A4070),
        HazeDensity = .0010f,
        Lamps = new Vector3(1, .62f, .3f) * 1.55f,
        LitWindows = .42f,
        Darkness = 1,
    };

    /// <summary>Soft light for stages and portraits. It comes from the front and one side when the camera looks along the z axis.</summary>
    public static readonly Daylight Studio = new()
    {
        SunDirection = Vector3.Normalize(new Vector3(.62f, .72f, 1)),
        Sun = new Vector3(1, .93f, .84f) * 1.12f,
        Above = new Vector3(.62f, .66f, .74f) * .86f,
        Below = new Vector3(.56f, .50f, .46f) * .82f,
        Halo = new Vector4(1, 1, 1, 0),
        Zenith = new Vector3(.55f, .62f, .70f),
        Horizon = new Vector3(.80f, .82f, .84f),
    };

    /// <summary>Light while the sun is on the horizon: the sky around the sun glows, but the ground is hardly lit.</summary>
    static readonly Daylight rising = Mix(Golden, Night, .22f) with
    {
        Sun = new Vector3(1, .46f, .22f) * 1.5f,
        Zenith = Seen(0x5673BE),
        Horizon = Seen(0xFFB48C),
        Haze = Seen(0xF2AE9C),
        Halo = new Vector4(1, .62f, .36f, 1),
    };

    /// <summary>Light after sunset, with a violet sky.</summary>
    static readonly Daylight dusk = Mix(Golden, Night, .62f) with
    {
        Sun = new Vector3(1, .46f, .22f),
        Zenith = Seen(0x32458A),
        Horizon = Seen(0xB98AA2),
        Haze = Seen(0x8F789C),
        Halo = new Vector4(1, .52f, .40f, .55f),
    };

    /// <summary>Lights by the sun's height above the horizon in degrees. Heights in between are interpolated.</summary>
    static readonly (float Height, Daylight Light)[] heights =
        [(-11, Night), (-5, dusk), (0.5f, rising), (13, Golden), (32, Noon)];

    /// <summary>Height of the sun in degrees below which the moon lights the city.</summary>
    const float MoonTakesOver = -8;

    /// <summary>
    /// Returns the light of a clear day. The hour runs from 0 to 24; the day counts from 0 on 1 January and is in May by default.
    /// </summary>
    public static Daylight At(float hour, float day = 121)
    {
        var sun = SunAndMoon.Sun(day, hour);
        var height = MathF.Asin(sun.Y) / Angles.ToRadians;
        var next = 1;
        while (next < heights.Length - 1 && heights[next].Height < height)
            next++;
        var (from, to) = (heights[next - 1], heights[next]);
        var light = Mix(from.Light, to.Light, Ease(from.Height, to.Height, height));
        light = light with
        {
            LitWindows = light.LitWindows * Awake(hour),
            StarsTurned = SunAndMoon.StarsTurned(day, hour),
            Aside = Vector3.Normalize(sun with { Y = 0 }) * (.12f + .38f * Ease(-9, 1, height) * (1 - Ease(10, 30, height))),
        };
        if (height > MoonTakesOver)
            return light with
            {
                SunDirection = sun,
                Sun = light.Sun * Ease(0, 4, height),
                Halo = light.Halo with { W = light.Halo.W * Ease(MoonTakesOver, -3, height) },
            };
        var moon = SunAndMoon.Moon(hour);
        var shining = Ease(MoonTakesOver, MoonTakesOver - 5, height) * Ease(0, .12f, moon.Y);
        return light with { SunDirection = moon, Sun = Night.Sun * shining, Halo = Night.Halo with { W = Night.Halo.W * shining } };
    }

    /// <summary>
    /// Returns the share of people who are awake at an hour, relative to the evening. It scales the number of lit windows.
    /// </summary>
    static float Awake(float hour) => hour > 12 ? 1 - .45f * Ease(21.5f, 24, hour)
        : .2f + .35f * (1 - Ease(0, 2, hour)) + .8f * Ease(4.5f, 6.5f, hour);

    /// <summary>Returns a smooth step from 0 to 1 while the value moves between two limits.</summary>
    static float Ease(float from, float to, float value)
    {
        var share = Math.Clamp((value - from) / (to - from), 0, 1);
        return share * share * (3 - 2 * share);
    }

    public static Daylight Mix(in Daylight a, in Daylight b, float t) => new()
    {
        SunDirection = Vector3.Normalize(Vector3.Lerp(a.SunDirection, b.SunDirection, t)),
        Sun = Vector3.Lerp(a.Sun, b.Sun, t),
        Above = Vector3.Lerp(a.Above, b.Above, t),
        Below = Vector3.Lerp(a.Below, b.Below, t),
        Aside = Vector3.Lerp(a.Aside, b.Aside, t),
        Halo = Vector4.Lerp(a.Halo, b.Halo, t),
        Zenith = Vector3.Lerp(a.Zenith, b.Zenith, t),
        Horizon = Vector3.Lerp(a.Horizon, b.Horizon, t),
        Haze = Vector3.Lerp(a.Haze, b.Haze, t),
        HazeDensity = float.Lerp(a.HazeDensity, b.HazeDensity, t),
        Lamps = Vector3.Lerp(a.Lamps, b.Lamps, t),
        LitWindows = float.Lerp(a.LitWindows, b.LitWindows, t),
        DarkSigns = float.Lerp(a.DarkSigns, b.DarkSigns, t),
        DarkShops = float.Lerp(a.DarkShops, b.DarkShops, t),
        Darkness = float.Lerp(a.Darkness, b.Darkness, t),
        Overcast = float.Lerp(a.Overcast, b.Overcast, t),
        Wetness = float.Lerp(a.Wetness, b.Wetness, t),
        Snow = float.Lerp(a.Snow, b.Snow, t),
    };

    static Vector3 Seen(int rgb) => new Vector3(rgb >> 16, rgb >> 8 & 255, rgb & 255) / 255;
}
