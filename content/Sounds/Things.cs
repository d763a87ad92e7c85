/*
 * Builds the sounds of objects by layering short bursts of noise, thuds, pings and clangs on a
 * Ring. All lists each sound with its kind and a delegate that makes it from a Random, so nothing
 * is computed before that delegate is called. Running water, machines and talk start from Bands or
 * Crowd in Surroundings and get their details on top. Works, Creak, Shot and Fan hold what several
 * entries share or what would be too long for the list. The Ring methods return a ring, which lets
 * the layers be chained.
 */
namespace Soundscape;

/// <summary>Makes the sounds of things in the streets and homes.</summary>
static class Things
{
    internal static IEnumerable<Sound> All =>
    [
        new("Thing/Fountain", SoundKind.Bed(-28), static random =>
        {
            // The length 14 also scales the start of the drops below. If only one of the two were
            // changed, the drops would leave part of the water bare or start past its end. The
            // other beds with drops or bubbles follow the same rule.
            var water = Surroundings.Bands(random, 14, new(240, 520, 1, .8f), new(520, 1300, .6f, .8f),
                new(1300, 3000, .4f, .8f), new(3000, 11000, .45f, 1));
            for (var drop = 0; drop < 900; drop++)
                water.Ping(14 * random.NextSingle(), 500 + 1300 * random.NextSingle(), .006f, .022f * random.NextSingle(), 1.3f);
            return water;
        }),
        new("Thing/Hydrant", SoundKind.Bed(-24), static random =>
        {
            var water = Surroundings.Bands(random, 10, new(240, 620, 1, .8f), new(620, 1500, .6f, .6f),
                new(1500, 3500, .4f, .6f), new(3500, 12000, .5f, 1));
            for (var drop = 0; drop < 900; drop++)
                water.Ping(10 * random.NextSingle(), 450 + 1100 * random.NextSingle(), .006f, .02f * random.NextSingle(), 1.3f);
            return water;
        }),
        new("Thing/Falls_Metal", new SoundKind(-20), static random =>
        {
            // The pole bounces at .62, .81 and .93 seconds. The gaps shrink from .62 to .19 and
            // .12 while the level drops, as with a real fall. The noises added at the end share
            // the times .62 and .81 with the clangs, so these numbers must change together.
            var pole = new Ring(1.8f).Noise(random, 0, 260, 1100, .002f, .035f, 1).Noise(random, 0, 2000, 9000, .0018f, .014f, .5f);
            foreach (var (at, level) in new[] { (0f, .3f), (.62f, .22f), (.81f, .1f), (.93f, .05f) })
                pole.Clang(at, 311, .16f, level * .8f);
            return pole.Noise(random, .62f, 300, 1200, .002f, .03f, .7f).Noise(random, .81f, 300, 1300, .002f, .02f, .3f);
        }),
        new("Thing/Falls_Hollow", new SoundKind(-22), static random =>
        {
            // The same three pitches return at each bounce, so that it remains one bin; only the
            // level falls, and the gaps shrink from .31 to .16 and .11.
            var bin = new Ring(1.2f).Noise(random, 0, 280, 1300, .002f, .025f, .8f);
            foreach (var (at, level) in new[] { (0f, .3f), (.31f, .18f), (.47f, .12f), (.58f, .07f) })
                bin.Ping(at, 412, .04f, level * .7f).Ping(at, 633, .05f, level * .7f).Ping(at, 1087, .03f, level * .5f)
                    .Noise(random, at, 400, 7000, .002f, .016f, level * 1.6f);
            return bin;
        }),
        new("Thing/Falls_Dull", new SoundKind(-22),
            static random => new Ring(1).Noise(random, 0, 240, 900, .004f, .05f, 1).Thud(0, 262, .05f, .2f)
            .Noise(random, 0, 900, 6000, .003f, .02f, .5f)
            .Noise(random, .09f, 300, 1000, .006f, .11f, .5f)),
        .. Enumerable.Range(0, 4).Select(static take => new Sound($"Thing/Shot_{take}", SoundKind.Shot, Shot)),
        new("Thing/AirConditioner", SoundKind.Bed(-30), static random =>
        {
            var fan = Surroundings.Bands(random, 10, new(250, 520, 1), new(500, 1300, .55f, .3f), new(1300, 8000, .3f, .3f));
            // Both the tones and their slow wobble of 10 percent complete whole turns in 10
            // seconds, the wobble 12 of them, so the hum meets itself where the loop restarts.
            foreach (var (pitch, level) in new[] { (200f, .012f), (300f, .01f), (400f, .006f), (600f, .003f) })
                fan.Add(0, 10, time => MathF.Sin(MathF.Tau * pitch * time) * level * (1 + .1f * MathF.Sin(MathF.Tau * 1.2f * time)));
            return fan;
        }),
        new("Thing/Cafe", SoundKind.Bed(-28), static random =>
        {
            var cafe = Surroundings.Crowd(random, 24, 9);
            for (var cup = 0; cup < 15; cup++)
            {
                var (at, pitch) = (24 * random.NextSingle(), 1900 + 900 * random.NextSingle());
                cafe.Clang(at, pitch, .03f, .007f);
            }
            return cafe;
        }),
        // A newsreader, after a jingle.
        new("Thing/Television", SoundKind.Bed(-25), static random =>
        {
            const float length = 34;
            var film = new Ring(length);
            foreach (var (i, note) in new[] { 74, 81, 78, 86 }.Index())
                Music.AddWoodenBar(film, .2f + .28f * i, Music.Pitch(note), .4f, .25f);
            for (var (line, at) = (0, 2f); at < length - 5; line++)
            {
                var voice = Voices.Talk(random, line / 4 % 2 == 0 ? 190 : 118, line / 4 % 2 == 0 ? 1.16f : 1, 9 + random.Next(6));
                film.Lay(at, voice, static _ => 1);
                at += voice.Samples.Length / (float)Ring.Rate + .25f + .5f * random.NextSingle();
            }
            // Filters the finished film, so that jingle and voices both get the narrow range of a
            // small loudspeaker.
            return film.Pass(Filter.Chain(Filter.High(260), Filter.Low(6500)));
        }),
        new("Thing/Door_Open", SoundKind.Thing, static random => new Ring(.6f).Noise(random, 0, 1200, 7000, .002f, .005f, .5f)
            .Noise(random, .035f, 900, 6000, .002f, .007f, .6f).Ping(.036f, 330, .02f, .2f)
            .Noise(random, .08f, 400, 1200, .08f, .08f, .35f)),
        new("Thing/Door_Close", SoundKind.Thing,
            static random => new Ring(.6f).Thud(0, 160, .03f, .25f).Noise(random, 0, 260, 1100, .002f, .03f, 1)
            .Ping(0, 314, .02f, .12f).Ping(0, 517, .015f, .08f).Noise(random, .024f, 1500, 7000, .002f, .005f, .5f)),
        new("Thing/Glass_Break", new SoundKind(-22) { AboveAir = 9 }, static random =>
        {
            var glass = new Ring(1.6f).Noise(random, 0, 2200, 12000, .0016f, .018f, 1).Noise(random, 0, 300, 1400, .002f, .02f, .7f);
            // Falling shards that break again; smaller ones sound higher.
            for (var piece = 0; piece < 60; piece++)
                glass.Clang(.75f * MathF.Pow(random.NextSingle(), 1.7f), 1700 + 5200 * random.NextSingle(),
                    .01f + .025f * random.NextSingle(), .11f * MathF.Pow(random.NextSingle(), 1.5f));
            // Grains are spread evenly over .9 seconds, unlike the shards above, whose power of
            // 1.7 crowds them towards the start: a draw of 0.5 puts a shard at .23 seconds instead
            // of .375.
            for (var grain = 0; grain < 40; grain++)
                glass.Noise(random, .9f * random.NextSingle(), 5000, 12000, .0016f, .002f + .006f * random.NextSingle(),
                    .25f * random.NextSingle());
            return glass;
        }),
        .. Works("Shake", static random =>
        {
            // Twigs that bend twice, and rustling leaves.
            var tree = new Ring(1.1f).Noise(random, 0, 1500, 9000, .09f, .07f, 1).Noise(random, .3f, 1300, 8000, .08f, .12f, .8f)
                .Noise(random, .02f, 350, 1100, .06f, .05f, .35f);
            for (var leaf = 0; leaf < 40; leaf++)
                tree.Noise(random, .75f * random.NextSingle(), 2500, 10000, .002f, .004f, .3f * random.NextSingle());
            return tree;
        }),
        .. Works("Pry", static random => Creak(new Ring(.9f).Clang(0, 540, .02f, .1f)
            .Noise(random, 0, 900, 7000, .002f, .008f, .6f), random, .08f, .34f)
            .Thud(.46f, 210, .02f, .3f).Noise(random, .46f, 500, 6000, .002f, .014f, .8f)),
        .. Works("Force", static random => new Ring(.9f).Noise(random, 0, 1500, 9000, .05f, .08f, .5f).Clang(.02f, 830, .03f, .05f)
            .Thud(.3f, 190, .02f, .2f).Clang(.3f, 410 + 60 * random.NextSingle(), .07f, .22f)
            .Noise(random, .3f, 900, 8000, .002f, .01f, .8f)),
        .. Works("Chop", static random => new Ring(.7f).Thud(0, 170, .02f, .3f).Ping(0, 390, .02f, .18f)
            .Noise(random, 0, 400, 2500, .002f, .018f, 1.2f)
            .Noise(random, 0, 2500, 9000, .0018f, .007f, .6f).Noise(random, .12f, 2000, 7000, .004f, .03f, .15f)),
        new("Thing/Item_Change", SoundKind.Click, static random => new Ring(.5f).Noise(random, 0, 500, 1700, .05f, .035f, .6f)
            .Noise(random, .14f, 600, 2000, .03f, .04f, .4f)),
        new("Thing/Item_Clink", SoundKind.Click, static random =>
        {
            var cubes = new Ring(.7f);
            foreach (var (at, pitch, level) in new[] { (0f, 1730f, .4f), (.09f, 2060f, .3f), (.19f, 1610f, .22f) })
                cubes.Noise(random, at, 3000, 11000, .0016f, .002f, level).Clang(at, pitch, .04f, level * .5f);
            return cubes;
        }),
        new("Thing/Item_Fizz", SoundKind.Bed(-38), static random =>
        {
            var fizz = Surroundings.Bands(random, 6, new(500, 1300, .3f, 1), new(3000, 11000, .3f, 1));
            for (var bubble = 0; bubble < 260; bubble++)
                fizz.Ping(6 * random.NextSingle(), 1200 + 4000 * random.NextSingle(), .002f, .05f * random.NextSingle(), 1.4f);
            return fizz;
        }),
        new("Thing/Item_Crumple", SoundKind.Click, static random =>
        {
            var paper = new Ring(.7f).Noise(random, 0, 500, 1600, .04f, .05f, .3f);
            for (var fold = 0; fold < 16; fold++)
                paper.Noise(random, .35f * random.NextSingle(), 900, 9000, .002f, .006f, .3f + .4f * random.NextSingle());
            return paper;
        }),
        new("Thing/Item_FanOpen", SoundKind.Click, static random => Fan(random, 1)),
        new("Thing/Item_FanClose", SoundKind.Click, static random => Fan(random, -1).Noise(random, .33f, 400, 1300, .007f, .016f, .8f)),
    ];

    /// <summary>
    /// Makes three takes from the same delegate. The number only goes into the name, so the takes
    /// differ just by the random values that make draws.
    /// </summary>
    static IEnumerable<Sound> Works(string name, Func<Random, Ring> make) =>
        Enumerable.Range(0, 3).Select(take => new Sound($"Thing/Work_{name}_{take}", SoundKind.Thing with { AboveAir = 20 }, make));

    /// <summary>Adds the creaking of a board that comes off its nails little by little.</summary>
    static Ring Creak(Ring ring, Random random, float from, float lasts)
    {
        // The last term makes the gaps grow with time, from at most .016 seconds at the start to
        // at most .019 after .34, while pitch and level rise. Pry starts the creaking at .08, so
        // it is over by .42, before the thud at .46 when the board comes loose.
        for (var at = 0f; at < lasts; at += .007f + .009f * random.NextSingle() + .01f * at)
            ring.Ping(from + at, 620 + 500 * at + 60 * random.NextSingle(), .006f, .1f + .2f * at)
                .Noise(random, from + at, 1500, 6000, .0016f, .002f, .14f);
        return ring;
    }

    /// <summary>A shot: its crack, the pressure behind it, and echoes from the houses.</summary>
    static Ring Shot(Random random)
    {
        // The order of the chain matters, because Change shapes only what is already in the ring.
        // It leaves quiet samples nearly as they are, .05 becoming .049, but holds loud ones below
        // .25. The bright crack and the low thud added after it keep their full peaks.
        var shot = new Ring(1.8f).Thud(0, 150, .03f, .5f).Noise(random, 0, 320, 2600, .0018f, .016f, 1.2f)
            .Noise(random, 0, 240, 800, .003f, .06f, .9f).Change(static sample => MathF.Tanh(4 * sample) / 4)
            .Noise(random, 0, 2200, 11000, .0016f, .008f, .8f).Thud(.002f, 68, .06f, .16f);
        var at = .055f;
        // Later echoes are duller, longer and quieter. The seventh reaches up to 1280 instead of
        // 3800 and has a level of .36 * e^-2, about .05. An eighth and ninth would still have a
        // valid band, but a tenth would fall to 20, below the lower limit of 260.
        for (var house = 0; house < 7; house++, at += .03f + .09f * random.NextSingle())
            shot.Noise(random, at, 260, 3800 - 420 * house, .008f, .05f + .015f * house, .36f * MathF.Exp(-house / 3f));
        return shot.Noise(random, .05f, 230, 900, .05f, .3f, .16f);
    }

    /// <summary>A fan that opens (1) or closes (-1), rib by rib.</summary>
    static Ring Fan(Random random, int way)
    {
        const int ribs = 10;
        var fan = new Ring(.7f);
        // The exponent sets the rhythm. Opening uses .8, so the gaps shrink from .052 to .027
        // seconds and the ribs speed up; closing uses 1.2, so they widen from .021 to .038. The
        // last closing rib comes at .29, before the final snap that the caller adds at .33.
        // Without the cast, the integer division would put each rib at 0.
        for (var rib = 0; rib < ribs; rib++)
            fan.Noise(random, .33f * MathF.Pow(rib / (float)ribs, way > 0 ? .8f : 1.2f), 900, 7000, .004f, .008f, .5f);
        return fan;
    }
}
