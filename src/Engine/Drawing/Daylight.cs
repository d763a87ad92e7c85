namespace Engine.Drawing;

/// All light that comes from outside, at one time of day. Colours of light are linear and may exceed 1; those of the
/// sky are as seen, sRGB from 0 to 1.
public readonly record struct Daylight
{
    /// Towards the sun, at night the moon.
    public Vector3 SunDirection { get; init; }

    public Vector3 Sun { get; init; }

    /// What a surface that looks up gets from the sky, and one that looks down from the ground.
    public Vector3 Above { get; init; }

    public Vector3 Below { get; init; }

    public Vector3 Zenith { get; init; }

    public Vector3 Horizon { get; init; }

    public Vector3 Haze { get; init; }

    /// Share of the light that haze swallows in each metre.
    public float HazeDensity { get; init; }

    public Vector3 Lamps { get; init; }

    /// Share of the windows that are lit.
    public float LitWindows { get; init; }

    /// 0 by day, 1 in the dark: how strongly signs, lamps and stars shine.
    public float Darkness { get; init; }

    /// Share of the sky that a layer of clouds covers.
    public float Overcast { get; init; }

    /// How wet the ground is, from 0 to 1.
    public float Wetness { get; init; }

    public static readonly Daylight Noon = new()
    {
        SunDirection = Vector3.Normalize(new Vector3(.55f, 1.05f, -.45f)),
        Sun = new Vector3(1, .89f, .72f) * 1.16f,
        Above = new Vector3(.50f, .56f, .70f) * .92f,
        Below = new Vector3(.50f, .42f, .36f) * .78f,
        Zenith = Seen(0x58A9E2),
        Horizon = Seen(0xD3ECF2),
        Haze = Seen(0xC9E0EA),
        HazeDensity = .00055f,
    };

    public static readonly Daylight Golden = new()
    {
        SunDirection = Vector3.Normalize(new Vector3(-.86f, .36f, .42f)),
        Sun = new Vector3(1, .61f, .30f) * 1.95f,
        Above = new Vector3(.46f, .47f, .68f) * .80f,
        Below = new Vector3(.52f, .35f, .30f) * .66f,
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
        Above = new Vector3(.20f, .26f, .50f) * .38f,
        Below = new Vector3(.22f, .18f, .26f) * .30f,
        Zenith = Seen(0x16234A),
        Horizon = Seen(0x4B4C7C),
        Haze = Seen(0x3A4070),
        HazeDensity = .0010f,
        Lamps = new Vector3(1, .62f, .3f) * 1.55f,
        LitWindows = .42f,
        Darkness = 1,
    };

    /// The morning's low sun stands opposite to the evening's.
    static readonly Daylight Morning = Golden with { SunDirection = Golden.SunDirection * new Vector3(-1, 1, 1), HazeDensity = .0011f };

    /// Between day and night no sun casts shadows, so its place in the sky can change unseen.
    static readonly Daylight Dusk = Mix(Golden, Night, .55f) with { Sun = Vector3.Zero, SunDirection = Golden.SunDirection };

    static readonly Daylight Dawn = Mix(Morning, Night, .55f) with { Sun = Vector3.Zero, SunDirection = Morning.SunDirection };

    static readonly (float Hour, Daylight Light)[] hours =
    [
        (0, Night), (4.5f, Night), (5.5f, Dawn with { SunDirection = Night.SunDirection }), (5.5f, Dawn), (6.75f, Morning),
        (10, Noon), (15, Noon), (18.5f, Golden), (19.75f, Dusk),
        (19.75f, Dusk with { SunDirection = Night.SunDirection }), (20.75f, Night), (24, Night),
    ];

    /// The light at an hour of the day, 0 to 24.
    public static Daylight At(float hour)
    {
        var next = 1;
        while (next < hours.Length - 1 && hours[next].Hour <= hour)
            next++;
        var (from, to) = (hours[next - 1], hours[next]);
        var passed = Math.Clamp((hour - from.Hour) / (to.Hour - from.Hour), 0, 1);
        return Mix(from.Light, to.Light, passed);
    }

    public static Daylight Mix(in Daylight a, in Daylight b, float t) => new()
    {
        SunDirection = Vector3.Normalize(Vector3.Lerp(a.SunDirection, b.SunDirection, t)),
        Sun = Vector3.Lerp(a.Sun, b.Sun, t),
        Above = Vector3.Lerp(a.Above, b.Above, t),
        Below = Vector3.Lerp(a.Below, b.Below, t),
        Zenith = Vector3.Lerp(a.Zenith, b.Zenith, t),
        Horizon = Vector3.Lerp(a.Horizon, b.Horizon, t),
        Haze = Vector3.Lerp(a.Haze, b.Haze, t),
        HazeDensity = float.Lerp(a.HazeDensity, b.HazeDensity, t),
        Lamps = Vector3.Lerp(a.Lamps, b.Lamps, t),
        LitWindows = float.Lerp(a.LitWindows, b.LitWindows, t),
        Darkness = float.Lerp(a.Darkness, b.Darkness, t),
        Overcast = float.Lerp(a.Overcast, b.Overcast, t),
        Wetness = float.Lerp(a.Wetness, b.Wetness, t),
    };

    static Vector3 Seen(int rgb) => new Vector3(rgb >> 16, rgb >> 8 & 255, rgb & 255) / 255;
}
