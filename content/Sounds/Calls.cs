/*
 * Builds bird calls, barks, wing beats and crickets from tones and noises placed in a ring at
 * times in seconds. All pairs each name with a delegate that makes a new ring from a Random.
 * Simple notes go through Whistle, while gulls, barks and coos compute their own samples in
 * functions given to Ring.Add. Those functions keep a running phase between samples, so they must
 * be called in order of time, once per sample. InTheOpen comes last where it is used, because it
 * adds the echo to the finished call.
 */
namespace Soundscape;

/// <summary>Makes the calls of animals, which are heard now and then from different directions.</summary>
static class Calls
{
    /// <summary>
    /// The take number chooses the call here. Birds 0, 1, 5 and 6 are blackbirds, and the other
    /// three kinds get two takes each. Gulls cry 1 to 5 times, and the four bark takes have 1, 2, 3
    /// and 1 barks.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        .. Enumerable.Range(0, 10).Select(static take => new Sound($"Call/Bird_{take}", SoundKind.Call, random =>
            (take % 5) switch { 0 or 1 => Blackbird(random), 2 => Tit(random), 3 => Sparrow(random), _ => Finch(random) })),
        .. Enumerable.Range(0, 5).Select(static take => new Sound($"Call/Gull_{take}", SoundKind.Call with { Loudness = -31 }, random =>
            Gull(random, 1 + take))),
        .. Enumerable.Range(0, 4)
            .Select(static take => new Sound($"Call/Bark_{take}", new SoundKind(-25), random => Bark(random, 1 + take % 3))),
        .. Enumerable.Range(0, 3).Select(static take => new Sound($"Call/Coo_{take}", new SoundKind(-35), Coo)),
        .. Enumerable.Range(0, 4).Select(static take => new Sound($"Call/Wings_{take}", new SoundKind(-30), Wings)),
        new("Call/Crickets", SoundKind.Call with { IsLoop = true, Loudness = -41 }, static random => Crickets(random)),
    ];

    /// <summary>Flute-like notes that bend, and a twitter at the end.</summary>
    static Ring Blackbird(Random random)
    {
        // At most 6 notes of .38 seconds with their pauses, then 6 short ones, end by about 2.6
        // seconds. The rest of the ring is left for the echo.
        var ring = new Ring(3.4f);
        var at = 0f;
        var pitch = 1900 + 500 * random.NextSingle();
        for (var note = 3 + random.Next(4); note > 0; note--)
        {
            var length = .09f + .2f * random.NextSingle();
            // The next pitch is .78 to 1.28 times this one, held between 1500 and 2900 so that the
            // tune can't wander off. From 2400, a factor of 1.25 gives 3000, which becomes 2900.
            var next = Math.Clamp(pitch * (.78f + .5f * random.NextSingle()), 1500, 2900);
            Whistle(ring, at, length, pitch, next, .8f + .2f * random.NextSingle());
            at += length + .02f + .07f * random.NextSingle();
            // The next note starts at the pitch where this one ended, which joins the notes into a
            // tune.
            pitch = next;
        }
        for (var note = 2 + random.Next(5); note > 0; note--, at += .055f)
            Whistle(ring, at, .05f, 3100 + 900 * random.NextSingle(), 3600 + 900 * random.NextSingle(), .3f);
        return InTheOpen(ring);
    }

    /// <summary>Two notes that alternate.</summary>
    static Ring Tit(Random random)
    {
        var ring = new Ring(2.6f);
        // Drawn once before the loop, so that all pairs repeat the same two notes. The ranges
        // don't meet: high is at least 3500 and low stays below 2800.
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
            // The chirp rises, and the second whistle starts 5 milliseconds before this one ends,
            // at nearly the same pitch, so the two sound like one rise and fall.
            Whistle(ring, at, .035f, pitch * .85f, pitch * 1.3f, .7f);
            Whistle(ring, at + .03f, .06f, pitch * 1.25f, pitch * .8f, 1);
        }
        return InTheOpen(ring);
    }

    /// <summary>Notes that fall faster and faster, and a flourish at the end.</summary>
    static Ring Finch(Random random)
    {
        var ring = new Ring(2.8f);
        var (at, pitch, pause) = (0f, 4100f - 500 * random.NextSingle(), .15f);
        // The pause is added to the time before it shrinks, and each note fills 60% of its own
        // pause. Starting pitches of 3600 to 4100 give 8 to 11 notes before the pitch drops to
        // 2500. The flourish then starts one pause after the last note.
        for (; pitch > 2500; at += pause, pause *= .93f, pitch *= .955f)
            Whistle(ring, at, pause * .6f, pitch * 1.12f, pitch * .9f, .6f);
        Whistle(ring, at, .09f, 2300, 3300, .9f);
        Whistle(ring, at + .1f, .16f, 3200, 2200, 1);
        return InTheOpen(ring);
    }

    /// <summary>Cries that jump up and fall with a rough tone, each a little shorter.</summary>
    static Ring Gull(Random random, int cries)
    {
        var ring = new Ring(.55f * cries + 1);
        var own = .92f + .16f * random.NextSingle();
        for (var (cry, at) = (0, 0f); cry < cries; cry++)
        {
            // The first cry lasts about .55 seconds and later ones about .36, each varied by 10%.
            // The ring's .55 per cry plus 1 leaves room for the pauses and the echo.
            var length = (cry == 0 ? .55f : .36f) * (.9f + .2f * random.NextSingle());
            var phase = 0f;
            // A filter carries memory from sample to sample, so each cry gets its own and starts
            // without the ringing of the one before.
            var beak = Filter.Chain(Filter.Boost(1900, 8, 1.5f), Filter.Low(4200));
            ring.Add(at, length, time =>
            {
                var share = time / length;
                var pitch = own * (share < .2f ? float.Lerp(620, 1080, share / .2f) : float.Lerp(1080, 690, (share - .2f) / .8f));
                // Adding up the phase keeps the wave unbroken while the pitch changes. Dropping
                // whole turns is harmless, because the harmonics below are whole multiples.
                phase = (phase + pitch * (1 + .01f * MathF.Sin(MathF.Tau * 31 * time)) / Ring.Rate) % 1;
                var sum = 0f;
                for (var h = 1; h < 6; h++)
                    sum += MathF.Sin(MathF.Tau * h * phase) * (h == 1 ? .5f : 1f / h);
                // The swell peaks a quarter of the way in, where the root of share is .5. Share
                // must not go past 1, as the sine would turn negative and its fractional power
                // would be NaN.
                return beak(sum * (1 + .25f * MathF.Sin(MathF.Tau * 74 * time))) * MathF.Pow(MathF.Sin(MathF.PI * MathF.Sqrt(share)), .8f);
            });
            at += length + .05f + .08f * random.NextSingle();
        }
        return InTheOpen(ring);
    }

    /// <summary>Short rough barks.</summary>
    static Ring Bark(Random random, int barks)
    {
        var ring = new Ring(.34f * barks + .9f);
        var own = .94f + .12f * random.NextSingle();
        for (var (bark, at) = (0, 0f); bark < barks; bark++, at += .27f + .09f * random.NextSingle())
        {
            const float length = .17f;
            var phase = 0f;
            var muzzle = Filter.Chain(Filter.Boost(820, 9, 1.4f), Filter.Boost(1500, 5, 2), Filter.Low(2600));
            ring.Noise(random, at, 500, 1500, .006f, .018f, .35f).Add(at, length, time =>
            {
                var share = time / length;
                var pitch = own * (share < .25f ? float.Lerp(300, 470, share / .25f) : float.Lerp(470, 240, (share - .25f) / .75f));
                // A new draw for each sample shifts the pitch by up to 2.5%, which roughens the
                // tone.
                phase = (phase + pitch * (1 + .05f * (random.NextSingle() - .5f)) / Ring.Rate) % 1;
                var sum = .25f * (random.NextSingle() - .5f);
                for (var h = 1; h < 9; h++)
                    sum += MathF.Sin(MathF.Tau * h * phase) / h;
                return muzzle(sum) * .5f * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(share, .6f)), .7f);
            });
        }
        return InTheOpen(ring);
    }

    /// <summary>Three deep rolled notes.</summary>
    static Ring Coo(Random random)
    {
        var ring = new Ring(2.2f);
        var own = 360 + 50 * random.NextSingle();
        var breath = Filter.Band(700, 5000);
        // Start, length and height of each note. The middle one is the longest and highest, and
        // the last ends at 1.4 of 2.2 seconds.
        foreach (var (at, length, height) in new[] { (0f, .34f, 1f), (.42f, .6f, 1.14f), (1.1f, .3f, .96f) })
        {
            var phase = 0f;
            ring.Add(at, length, time =>
            {
                phase += own * height * (1 + .04f * MathF.Sin(MathF.PI * time / length)) / Ring.Rate;
                var turn = MathF.Tau * phase;
                // The factor with 23 swings between .2 and 1 that many times a second and makes
                // the roll. The last sine brings each note in from silence and back.
                return (MathF.Sin(turn) + .3f * MathF.Sin(2 * turn) + .18f * MathF.Sin(3 * turn) + breath(random.NextSingle() - .5f))
                    * (.6f + .4f * MathF.Sin(MathF.Tau * 23 * time)) * MathF.Sin(MathF.PI * time / length);
            });
        }
        return InTheOpen(ring);
    }

    /// <summary>Wing beats that fade as the bird flies away.</summary>
    static Ring Wings(Random random)
    {
        var ring = new Ring(1.7f);
        for (var (beat, at) = (0, 0f); beat < 13; beat++, at += .085f + .01f * random.NextSingle())
        {
            // The level falls to 37% at beat 5 and 9% at beat 12. The divisor must stay a float,
            // or the level would drop in steps of five beats.
            var level = MathF.Exp(-beat / 5f);
            ring.Noise(random, at, 420, 1500, .008f, .016f, level).Noise(random, at + .035f, 300, 900, .016f, .016f, level * .5f);
        }
        return ring;
    }

    /// <summary>Several crickets, each with a rhythm of its own.</summary>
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

    /// <summary>Adds a pure tone that swells, bends and fades.</summary>
    static void Whistle(Ring ring, float at, float length, float from, float to, float level)
    {
        var phase = 0f;
        ring.Add(at, length, time =>
        {
            var share = time / length;
            // The curve bends slowly at both ends and fastest in the middle. A quarter of the way
            // from 2000 to 2400 it has covered about 16%, which gives 2062.
            phase += float.Lerp(from, to, share * share * (3 - 2 * share)) / Ring.Rate;
            // The swell is zero at both ends, which avoids clicks, and the power of .7 makes it
            // rise sooner: at a tenth of the length it is .44 instead of .31.
            return (MathF.Sin(phase * MathF.Tau) + .08f * MathF.Sin(2 * phase * MathF.Tau))
                * MathF.Pow(MathF.Sin(MathF.PI * share), .7f) * level;
        });
    }

    /// <summary>Adds a soft echo of houses and trees.</summary>
    static Ring InTheOpen(Ring call)
    {
        // The echo remembers earlier samples, so each call needs its own. Both sides are mixed
        // into the one channel at 5%.
        var echo = Room.Make(1.1f, .5f);
        return call.Change(sample =>
        {
            var (left, right) = echo(sample);
            return sample + .05f * (left + right);
        });
    }
}
