namespace Soundscape;

/// What stands in the streets and has a voice, and what happens to it.
static class Things
{
    internal static IEnumerable<Sound> All =>
    [
        new("Thing/Fountain", SoundKind.Bed(-28), static random =>
        {
            var water = Surroundings.Bands(random, 14, new(240, 520, 1, .8f), new(520, 1300, .6f, .8f),
                new(1300, 3000, .26f, .8f), new(3000, 9000, .2f, 1));
            for (var drop = 0; drop < 900; drop++)
                water.Ping(14 * random.NextSingle(), 500 + 1300 * random.NextSingle(), .006f, .022f * random.NextSingle(), 1.3f);
            return water;
        }),
        new("Thing/Hydrant", SoundKind.Bed(-24), static random =>
        {
            var water = Surroundings.Bands(random, 10, new(240, 620, 1, .8f), new(620, 1500, .6f, .6f),
                new(1500, 3500, .25f, .6f), new(3500, 9000, .2f, 1));
            for (var drop = 0; drop < 900; drop++)
                water.Ping(10 * random.NextSingle(), 450 + 1100 * random.NextSingle(), .006f, .02f * random.NextSingle(), 1.3f);
            return water;
        }),
        new("Thing/Falls_Metal", new SoundKind(-20), static random =>
        {
            var pole = new Ring(1.8f).Noise(random, 0, 260, 1100, .002f, .035f, 1);
            foreach (var (at, level) in new[] { (0f, .3f), (.62f, .22f), (.81f, .1f), (.93f, .05f) })
                pole.Ping(at, 311, .16f, level).Ping(at, 742, .12f, level * .6f).Ping(at, 1290, .07f, level * .35f);
            return pole.Noise(random, .62f, 300, 1200, .002f, .03f, .7f).Noise(random, .81f, 300, 1300, .002f, .02f, .3f);
        }),
        new("Thing/Falls_Hollow", new SoundKind(-22), static random =>
        {
            var bin = new Ring(1.2f).Noise(random, 0, 280, 1300, .002f, .025f, .8f);
            foreach (var (at, level) in new[] { (0f, .3f), (.31f, .18f), (.47f, .12f), (.58f, .07f) })
                bin.Ping(at, 412, .07f, level).Ping(at, 633, .06f, level * .7f).Noise(random, at, 400, 1600, .002f, .012f, level);
            return bin;
        }),
        new("Thing/Falls_Dull", new SoundKind(-22),
            static random => new Ring(1).Noise(random, 0, 240, 900, .004f, .05f, 1).Thud(0, 262, .05f, .3f)
            .Noise(random, .09f, 300, 1000, .006f, .11f, .5f)),
        .. Enumerable.Range(0, 4).Select(static take => new Sound($"Thing/Shot_{take}", SoundKind.Shot, Shot)),
        new("Thing/AirConditioner", SoundKind.Bed(-30), static random =>
        {
            var fan = Surroundings.Bands(random, 10, new(250, 520, 1), new(500, 1300, .55f, .3f));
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
                cafe.Ping(at, pitch, .03f, .008f).Ping(at + .002f, pitch * 1.52f, .018f, .004f);
            }
            return cafe;
        }),
        new("Thing/Door_Open", SoundKind.Thing, static random => new Ring(.6f).Noise(random, 0, 900, 2600, .002f, .005f, .5f)
            .Noise(random, .035f, 700, 2200, .002f, .007f, .6f).Ping(.036f, 330, .02f, .2f)
            .Noise(random, .08f, 400, 1200, .08f, .08f, .35f)),
        new("Thing/Door_Close", SoundKind.Thing,
            static random => new Ring(.6f).Thud(0, 160, .03f, .25f).Noise(random, 0, 260, 1100, .002f, .03f, 1)
            .Ping(0, 314, .05f, .2f).Noise(random, .024f, 900, 2400, .002f, .005f, .35f)),
        new("Thing/Glass_Break", new SoundKind(-22) { AboveHiss = 0 }, static random =>
        {
            var glass = new Ring(1.4f).Noise(random, 0, 1300, 4200, .0016f, .012f, 1).Noise(random, 0, 300, 1000, .002f, .02f, .6f);
            for (var piece = 0; piece < 46; piece++)
                glass.Ping(.5f * MathF.Pow(random.NextSingle(), 1.6f), 1500 + 3600 * random.NextSingle(),
                    .02f + .04f * random.NextSingle(), .16f * random.NextSingle());
            return glass;
        }),
        new("Thing/Item_Change", SoundKind.Click, static random => new Ring(.5f).Noise(random, 0, 500, 1700, .05f, .035f, .6f)
            .Noise(random, .14f, 600, 2000, .03f, .04f, .4f)),
        new("Thing/Item_Clink", SoundKind.Click, static _ =>
        {
            var cubes = new Ring(.6f);
            foreach (var (at, pitch, level) in new[] { (0f, 1130f, .4f), (.09f, 1260f, .3f), (.19f, 1050f, .22f) })
                cubes.Add(at, .3f, time => (MathF.Sin(MathF.Tau * pitch * time) + .2f * MathF.Sin(MathF.Tau * pitch * 1.5f * time))
                    * Math.Min(time / .005f, 1) * MathF.Exp(-time / .035f) * level);
            return cubes;
        }),
        new("Thing/Item_Fizz", SoundKind.Bed(-38), static random =>
        {
            var fizz = Surroundings.Bands(random, 6, new(500, 1300, .3f, 1), new(1300, 2100, .04f, 1));
            for (var bubble = 0; bubble < 260; bubble++)
                fizz.Ping(6 * random.NextSingle(), 700 + 1000 * random.NextSingle(), .003f, .05f * random.NextSingle(), 1.4f);
            return fizz;
        }),
        new("Thing/Item_Crumple", SoundKind.Click, static random =>
        {
            var paper = new Ring(.7f).Noise(random, 0, 500, 1600, .04f, .05f, .3f);
            for (var fold = 0; fold < 16; fold++)
                paper.Noise(random, .35f * random.NextSingle(), 700, 2400, .002f, .006f, .3f + .4f * random.NextSingle());
            return paper;
        }),
        new("Thing/Item_FanOpen", SoundKind.Click, static random => Fan(random, 1)),
        new("Thing/Item_FanClose", SoundKind.Click, static random => Fan(random, -1).Noise(random, .33f, 400, 1300, .007f, .016f, .8f)),
    ];

    /// A crack, the push behind it, and the houses that throw both back.
    static Ring Shot(Random random)
    {
        var shot = new Ring(1.8f).Thud(0, 150, .03f, .5f).Noise(random, 0, 320, 2600, .0018f, .016f, 1.2f)
            .Noise(random, 0, 240, 800, .003f, .06f, .9f).Change(static sample => MathF.Tanh(4 * sample) / 4);
        var at = .055f;
        for (var house = 0; house < 7; house++, at += .03f + .09f * random.NextSingle())
            shot.Noise(random, at, 260, 1500 - 130 * house, .008f, .05f + .015f * house, .36f * MathF.Exp(-house / 3f));
        return shot.Noise(random, .05f, 230, 900, .05f, .3f, .16f);
    }

    /// Rib after rib, faster when it opens (1) and slower when it closes (-1).
    static Ring Fan(Random random, int way)
    {
        const int ribs = 10;
        var fan = new Ring(.7f);
        for (var rib = 0; rib < ribs; rib++)
            fan.Noise(random, .33f * MathF.Pow(rib / (float)ribs, way > 0 ? .8f : 1.2f), 700, 2100, .004f, .008f, .5f);
        return fan;
    }
}
