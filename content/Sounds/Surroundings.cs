namespace Soundscape;

/// What is always there, each place by its own: one knows with closed eyes where one stands.
static class Surroundings
{
    internal static IEnumerable<Sound> All =>
    [
        new("Ambient_City", SoundKind.Bed(-29), static random => [City(random, 40, 11), City(random, 40, 11)]),
        new("Ambient_Avenue", SoundKind.Bed(-27), static random => [Avenue(random), Avenue(random)]),
        new("Ambient_SideStreet", SoundKind.Bed(-33), static random => [SideStreet(random), SideStreet(random)]),
        new("Ambient_Station", SoundKind.Bed(-32), static random => [Station(random), Station(random)]),
        new("Ambient_Park", SoundKind.Bed(-31), static random => [Park(random), Park(random)]),
        new("Ambient_Quay", SoundKind.Bed(-29), static random => [Quay(random), Quay(random)]),
        new("Ambient_Plaza", SoundKind.Bed(-30), static random => [Crowd(random, 24, 16), Crowd(random, 24, 16)]),
        new("Ambient_Crowd", SoundKind.Bed(-30), static random => [Crowd(random, 22, 13), Crowd(random, 22, 13)]),
        new("Ambient_Fields", SoundKind.Bed(-33), static random => [Fields(random), Fields(random)]),
        new("Ambient_Wind", SoundKind.Bed(-32),
            static random => Bands(random, 24, (220, 360, 1, 8), (400, 660, 0.7f, 6), (720, 1250, 0.35f, 4.8f))),
        new("Ambient_Sea", SoundKind.Bed(-27),
            static random => Bands(random, 28, (240, 520, 0.7f, 7), (480, 1400, 1, 7), (1400, 3000, 0.2f, 7))),
        new("Ambient_Rain", SoundKind.Bed(-24), static random => [Rain(random, 1), Rain(random, 1)]),
        new("Ambient_Hail", SoundKind.Bed(-23), static random => [Hail(random), Hail(random)]),
        new("Ambient_Snow", SoundKind.Bed(-38), static random => Bands(random, 22, (260, 560, 1, 11), (600, 1300, 0.5f, 7.3f))),
        new("Ambient_Underwater", SoundKind.Bed(-30) with { LostOnSmallSpeakers = 6 }, static random =>
        {
            var water = Bands(random, 20, (120, 300, 1, 5), (300, 620, .5f, 6.7f));
            for (var i = 0; i < 60; i++)
                water.Ping(20 * random.NextSingle(), 260 + 380 * random.NextSingle(), .03f, .02f, 1.7f);
            return water;
        }),
        new("Thunder_0", new SoundKind(-22), static random => Thunder(random)),
        new("Thunder_1", new SoundKind(-22), static random => Thunder(random)),
        new("Thunder_2", new SoundKind(-22), static random => Thunder(random)),
    ];

    /// People talk, near enough to hear that they do and too far for words.
    internal static Ring Crowd(Random random, float length, int people)
    {
        var crowd = new Ring(length);
        for (var i = 0; i < people; i++)
        {
            var (pitch, mouth) = i % 2 == 0 ? (95 + 40 * random.NextSingle(), 1f) : (175 + 45 * random.NextSingle(), 1.15f);
            for (var at = 3 * random.NextSingle(); at < length;)
            {
                var line = Voices.Talk(random, pitch, mouth, 4 + random.Next(4));
                var level = .5f + .5f * random.NextSingle();
                crowd.Add(at, line.Samples.Length / (float)Ring.Rate,
                    time => line.Samples[Math.Min((int)(time * Ring.Rate), line.Samples.Length - 1)] * level);
                at += line.Samples.Length / (float)Ring.Rate + 1.6f * random.NextSingle();
            }
        }
        return crowd.Pass(Filter.Low(1500)).Pass(Filter.High(200));
    }

    /// A soft hiss, and drops that hit something near: many fine ones, a few fat ones.
    static Ring Rain(Random random, float density)
    {
        const float length = 12;
        var rain = Bands(random, length, (350, 1000, 0.9f, 6), (900, 2000, 1, 4), (4500, 7500, 0.16f, 3));
        for (var drop = 0; drop < 170 * length * density; drop++)
            rain.Ping(random.NextSingle() * length, 1500 + 2300 * random.NextSingle(), .0022f, .09f * MathF.Pow(random.NextSingle(), 4));
        for (var drop = 0; drop < 9 * length; drop++)
            rain.Ping(random.NextSingle() * length, 600 + 900 * random.NextSingle(), .004f, .06f * random.NextSingle());
        return rain;
    }

    /// Grains of ice on stone, and on the tin of cars and sills.
    static Ring Hail(Random random)
    {
        const float length = 11;
        var hail = Bands(random, length, (420, 1100, 0.7f, 5.5f), (1000, 2100, 0.8f, 3.7f));
        for (var grain = 0; grain < 210 * length; grain++)
            hail.Ping(random.NextSingle() * length, 1100 + 1700 * random.NextSingle(), .0026f, .16f * MathF.Pow(random.NextSingle(), 3));
        for (var grain = 0; grain < 26 * length; grain++)
            hail.Ping(random.NextSingle() * length, 480 + 620 * random.NextSingle(), .011f, .07f * random.NextSingle());
        return hail;
    }

    /// Cars pass somewhere behind the houses.
    static Ring City(Random random, float length, int cars)
    {
        var city = Bands(random, length, (90, 200, 0.3f, 13.3f), (220, 480, 1, 10), (480, 1400, 0.7f, 8), (1800, 4000, 0.04f, 5));
        for (var car = 0; car < cars; car++)
            Pass(city, random, length, 3 + 3 * random.NextSingle(), 320, 850, .03f + .03f * random.NextSingle());
        return city;
    }

    /// Tyres on asphalt, one after the other.
    static Ring Avenue(Random random)
    {
        const float length = 30;
        var avenue = Bands(random, length, (110, 230, 0.45f, 7.5f), (220, 470, 1, 6), (470, 1100, 0.55f, 5));
        for (var car = 0; car < 16; car++)
            Pass(avenue, random, length, 1.6f + 1.6f * random.NextSingle(), 350, 1200, .05f + .05f * random.NextSingle());
        return avenue;
    }

    /// Quiet, with ventilation somewhere above.
    static Ring SideStreet(Random random)
    {
        var street = Bands(random, 24, (230, 400, 1, 12), (400, 700, 0.25f, 8));
        foreach (var (pitch, level) in new[] { (240f, .008f), (361f, .005f), (482f, .003f) })
            street.Add(0, 24, time => MathF.Sin(MathF.Tau * MathF.Round(pitch * 24) / 24 * time) * level);
        return street;
    }

    /// Lamps and coolers hum under a roof.
    static Ring Station(Random random)
    {
        var station = Bands(random, 20, (400, 900, 0.5f, 10), (900, 1500, 0.3f, 6.7f));
        foreach (var (pitch, level) in new[] { (200f, .01f), (400f, .026f), (500f, .02f), (600f, .02f), (800f, .016f), (1000f, .008f) })
            station.Add(0, 20, time => MathF.Sin(MathF.Tau * pitch * time) * level);
        return station;
    }

    /// Leaves, and birds that answer each other after long pauses.
    static Ring Park(Random random)
    {
        const float length = 36;
        var park = Bands(random, length, (350, 900, 0.35f, 9), (1000, 2200, 1, 7.2f), (2000, 3400, 0.3f, 5.1f));
        for (var bird = 0; bird < 9; bird++)
        {
            var at = random.NextSingle() * length;
            var pitch = 2000 + 1500 * random.NextSingle();
            for (var note = 2 + random.Next(5); note > 0; note--, at += .09f + .08f * random.NextSingle())
                Chirp(park, at, pitch * (.9f + .2f * random.NextSingle()), .05f + .04f * random.NextSingle(), .012f);
        }
        return park;
    }

    /// Waves that lap at a wall, and gulls over them.
    static Ring Quay(Random random)
    {
        const float length = 32;
        var quay = Bands(random, length, (240, 500, 0.5f, 8), (550, 1000, 0.9f, 5.3f));
        for (var wave = 0; wave < 26; wave++)
            Pass(quay, random, length, .8f + .7f * random.NextSingle(), 550, 1100, .06f + .08f * random.NextSingle());
        for (var gull = 0; gull < 3; gull++)
        {
            var at = random.NextSingle() * length;
            for (var cry = 2 + random.Next(4); cry > 0; cry--, at += .4f)
                Chirp(quay, at, 1250, .24f, .006f, .72f);
        }
        return quay;
    }

    /// Wind in the grass, and crickets.
    static Ring Fields(Random random)
    {
        const float length = 26;
        var fields = Bands(random, length, (300, 900, 0.6f, 8.7f), (700, 1400, 1, 6.5f));
        for (var cricket = 0; cricket < 4; cricket++)
        {
            var (pitch, pause, phase) = (3800 + 500 * random.NextSingle(), .55f + .3f * random.NextSingle(), random.NextSingle());
            for (var at = phase; at < length; at += pause)
                for (var beat = 0; beat < 3; beat++)
                    fields.Ping(at + beat * .028f, pitch, .006f, .004f);
        }
        return fields;
    }

    static Ring Thunder(Random random)
    {
        var thunder = new Ring(6);
        thunder.Noise(random, 0, 300, 1400, .03f, .12f, .9f);
        for (var roll = 0; roll < 9; roll++)
            thunder.Noise(random, .1f + roll * .36f * (.7f + .6f * random.NextSingle()), 170, 620 - 40 * roll, .08f, .28f, 1 - .08f * roll);
        return thunder;
    }

    /// Something goes by: it swells and dies away.
    static void Pass(Ring ring, Random random, float length, float lasts, float from, float to, float loud)
    {
        var band = Filter.Band(from, to);
        ring.Add(random.NextSingle() * length, lasts,
            time => band(Noise(random)) * loud * MathF.Pow(MathF.Sin(MathF.PI * time / lasts), 2));
    }

    static void Chirp(Ring ring, float at, float pitch, float length, float level, float glide = 1.2f)
    {
        var phase = 0f;
        ring.Add(at, length, time =>
        {
            phase += pitch * (1 + (glide - 1) * time / length) / Ring.Rate;
            return MathF.Sin(phase * MathF.Tau) * MathF.Sin(MathF.PI * time / length) * level;
        });
    }

    /// Noise in bands that swell and sink, each in so many seconds.
    internal static Ring Bands(Random random, float length, params (float From, float To, float Level, float Swell)[] bands)
    {
        var whole = new Ring(length);
        foreach (var (from, to, level, swell) in bands)
        {
            var noise = new Ring(length);
            noise.Add(0, length, _ => Noise(random));
            var times = MathF.Max(MathF.Round(length / swell), 1);
            var phase = random.NextSingle() * MathF.Tau;
            // Half as wide below as above, in steps of the ear.
            noise.Pass(Filter.Chain(Filter.Band(from, to), Filter.High(from * 0.7f), Filter.Low(to * 1.2f)))
                .Swell(time => 0.72f + 0.28f * MathF.Sin(time / length * times * MathF.Tau + phase));
            whole.Mix(noise, level * MathF.Pow(10, (-30 - Loudness.Of([noise], true)) / 20));
        }
        return whole;
    }

    static float Noise(Random random) => random.NextSingle() * 2 - 1;
}
