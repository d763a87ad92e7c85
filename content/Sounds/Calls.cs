namespace Soundscape;

/// Animals that are heard now and then, each time another one from another side.
static class Calls
{
    internal static IEnumerable<Sound> All =>
    [
        .. Enumerable.Range(0, 10).Select(static take => new Sound($"Call/Bird_{take}", SoundKind.Call, random =>
            (take % 5) switch { 0 or 1 => Blackbird(random), 2 => Tit(random), 3 => Sparrow(random), _ => Finch(random) })),
        .. Enumerable.Range(0, 5).Select(static take => new Sound($"Call/Gull_{take}", SoundKind.Call with { Loudness = -31 }, random =>
            Gull(random, 1 + take))),
        new("Call/Crickets", SoundKind.Call with { IsLoop = true, Loudness = -41 }, static random => Crickets(random)),
    ];

    /// Fluted notes that bend, and a twitter at the end.
    static Ring Blackbird(Random random)
    {
        var ring = new Ring(3.4f);
        var at = 0f;
        var pitch = 1900 + 500 * random.NextSingle();
        for (var note = 3 + random.Next(4); note > 0; note--)
        {
            var length = .09f + .2f * random.NextSingle();
            var next = Math.Clamp(pitch * (.78f + .5f * random.NextSingle()), 1500, 2900);
            Whistle(ring, at, length, pitch, next, .8f + .2f * random.NextSingle());
            at += length + .02f + .07f * random.NextSingle();
            pitch = next;
        }
        for (var note = 2 + random.Next(5); note > 0; note--, at += .055f)
            Whistle(ring, at, .05f, 3100 + 900 * random.NextSingle(), 3600 + 900 * random.NextSingle(), .3f);
        return InTheOpen(ring);
    }

    /// Two notes that take turns.
    static Ring Tit(Random random)
    {
        var ring = new Ring(2.6f);
        var (high, low) = (3500 + 500 * random.NextSingle(), 2500 + 300 * random.NextSingle());
        for (var (pair, at) = (3 + random.Next(3), 0f); pair > 0; pair--, at += .33f)
        {
            Whistle(ring, at, .1f, high, high * .97f, .7f);
            Whistle(ring, at + .14f, .14f, low, low * .98f, 1);
        }
        return InTheOpen(ring);
    }

    static Ring Sparrow(Random random)
    {
        var ring = new Ring(2.4f);
        for (var (chirp, at) = (2 + random.Next(4), 0f); chirp > 0; chirp--, at += .2f + .2f * random.NextSingle())
        {
            var pitch = 2900 + 700 * random.NextSingle();
            Whistle(ring, at, .035f, pitch * .85f, pitch * 1.3f, .7f);
            Whistle(ring, at + .03f, .06f, pitch * 1.25f, pitch * .8f, 1);
        }
        return InTheOpen(ring);
    }

    /// Falls faster and faster, and ends with a flourish.
    static Ring Finch(Random random)
    {
        var ring = new Ring(2.8f);
        var (at, pitch, pause) = (0f, 4100f - 500 * random.NextSingle(), .15f);
        for (; pitch > 2500; at += pause, pause *= .93f, pitch *= .955f)
            Whistle(ring, at, pause * .6f, pitch * 1.12f, pitch * .9f, .6f);
        Whistle(ring, at, .09f, 2300, 3300, .9f);
        Whistle(ring, at + .1f, .16f, 3200, 2200, 1);
        return InTheOpen(ring);
    }

    /// It jumps up and sinks with a rough throat, again and again, each time a little shorter.
    static Ring Gull(Random random, int cries)
    {
        var ring = new Ring(.55f * cries + 1);
        var own = .92f + .16f * random.NextSingle();
        for (var (cry, at) = (0, 0f); cry < cries; cry++)
        {
            var length = (cry == 0 ? .55f : .36f) * (.9f + .2f * random.NextSingle());
            var phase = 0f;
            var beak = Filter.Chain(Filter.Boost(1900, 8, 1.5f), Filter.Low(4200));
            ring.Add(at, length, time =>
            {
                var share = time / length;
                var pitch = own * (share < .2f ? float.Lerp(620, 1080, share / .2f) : float.Lerp(1080, 690, (share - .2f) / .8f));
                phase = (phase + pitch * (1 + .01f * MathF.Sin(MathF.Tau * 31 * time)) / Ring.Rate) % 1;
                var sum = 0f;
                for (var h = 1; h < 6; h++)
                    sum += MathF.Sin(MathF.Tau * h * phase) * (h == 1 ? .5f : 1f / h);
                return beak(sum * (1 + .25f * MathF.Sin(MathF.Tau * 74 * time))) * MathF.Pow(MathF.Sin(MathF.PI * MathF.Sqrt(share)), .8f);
            });
            at += length + .05f + .08f * random.NextSingle();
        }
        return InTheOpen(ring);
    }

    /// Each keeps its own time.
    static Ring Crickets(Random random)
    {
        const float length = 21;
        var ring = new Ring(length);
        for (var cricket = 0; cricket < 5; cricket++)
        {
            var (pitch, loud, chirps) = (3700 + 700 * random.NextSingle(), .3f + .7f * random.NextSingle(), 28 + random.Next(14));
            for (var chirp = 0; chirp < chirps; chirp++)
                for (var beat = 0; beat < 3; beat++)
                    Whistle(ring, (chirp + .06f * random.NextSingle()) / chirps * length + beat * .031f, .024f, pitch, pitch * .99f, loud);
        }
        return ring;
    }

    /// A pure tone that swells, bends and dies away.
    static void Whistle(Ring ring, float at, float length, float from, float to, float level)
    {
        var phase = 0f;
        ring.Add(at, length, time =>
        {
            var share = time / length;
            phase += float.Lerp(from, to, share * share * (3 - 2 * share)) / Ring.Rate;
            return (MathF.Sin(phase * MathF.Tau) + .08f * MathF.Sin(2 * phase * MathF.Tau))
                * MathF.Pow(MathF.Sin(MathF.PI * share), .7f) * level;
        });
    }

    /// Houses and trees answer softly.
    static Ring InTheOpen(Ring call)
    {
        var echo = Room.Make(1.1f, .5f);
        return call.Change(sample =>
        {
            var (left, right) = echo(sample);
            return sample + .05f * (left + right);
        });
    }
}
