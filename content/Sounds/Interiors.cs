namespace Soundscape;

/// <summary>Makes the sounds that rooms have by themselves, so that they are never silent.</summary>
static class Interiors
{
    internal static IEnumerable<Sound> All =>
    [
        new("Room/Shop", SoundKind.Bed(-30), static random => AddRefrigerator(Air(random, 32))),
        new("Room/Home", SoundKind.Bed(-30), static random =>
        {
            const float length = 48;
            var home = AddClock(AddRefrigerator(Air(random, length)), random);
            // The neighbours talk, and somebody crosses the room above.
            for (var (line, at) = (0, 3f); line < 7; line++)
            {
                var (pitch, mouth) = line % 2 == 0 ? (118, 1) : (190, 1.16f);
                var voice = Voices.Talk(random, pitch, mouth, 5 + random.Next(7));
                home.Lay(at, voice.Pass(Filter.Chain(Filter.Low(650), Filter.Low(900)), isLoop: false), static _ => .04f);
                at += voice.Samples.Length / (float)Ring.Rate + .4f + 1.2f * random.NextSingle();
            }
            for (var step = 0; step < 9; step++)
                home.Noise(random, 33 + .58f * step + .05f * random.NextSingle(), 210, 420, .012f, .05f, .12f - .008f * step);
            return home;
        }),
    ];

    /// <summary>Makes the air that moves through a house: a soft noise without direction.</summary>
    static Ring Air(Random random, float length) => Surroundings.Bands(random, length, new(230, 480, .3f, .5f), new(480, 1100, .2f, .6f),
        new(1100, 2600, .1f, .6f), new(2600, 8000, .08f, .6f));

    /// <summary>Adds the hum of a refrigerator, whose motor runs a little unevenly.</summary>
    static Ring AddRefrigerator(Ring room)
    {
        var length = room.Samples.Length / (float)Ring.Rate;
        foreach (var (pitch, share) in new[] { (100f, .5f), (200, 1), (300, .55f), (400, .4f), (500, .15f), (700, .08f) })
            room.Add(0, length, time => MathF.Sin(MathF.Tau * pitch * time) * share * .01f
                * (1 + .12f * MathF.Sin(MathF.Tau * 1.5f * time) + .08f * MathF.Sin(MathF.Tau * 4.25f * time)));
        return room;
    }

    /// <summary>Adds a clock on the wall. Its tick is a little higher than its tock.</summary>
    static Ring AddClock(Ring room, Random random)
    {
        for (var second = 0; second < room.Samples.Length / Ring.Rate; second++)
            room.Noise(random, second + .2f, 1400, 7000, .002f, .004f, .15f)
                .Ping(second + .2f, second % 2 == 0 ? 1180 : 960, .012f, .06f).Ping(second + .2f, 410, .02f, .03f);
        return room;
    }
}
