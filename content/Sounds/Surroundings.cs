/*
 * Builds background sounds from bands of filtered noise, on which single events such as drops,
 * cars, waves and horns are laid. All lists the recipes as delegates, and a sound is computed only
 * when its delegate is called with a Random. Noise makes the bed for two sides and Bands for one,
 * both shaped by Gusts; Crowd and Thunder start from an empty Ring instead. The methods share no
 * state except the Random they are handed, so an extra or moved draw changes what follows, even
 * with the same seed.
 */
namespace Soundscape;

/// <summary>Makes the background sounds. Each place has its own, so that players recognise it by ear.</summary>
static class Surroundings
{
    /// <summary>Seconds between two values of a gust's strength.</summary>
    const float Look = 0.05f;

    /// <summary>A band of noise between two frequencies, with its level and the decibels by which it varies.</summary>
    internal readonly record struct Band(float From, float To, float Level, float Gusts = 0);

    /// <summary>
    /// A recipe returns either one Ring or an array with one Ring for each side. Crowd makes a
    /// single ring, so the plaza calls it twice and gets different speakers left and right. The
    /// thunders pass their number on as the distance, which makes Thunder_0 the nearest.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        new("Ambient_City", SoundKind.Bed(-29), static random => City(random)),
        new("Ambient_Avenue", SoundKind.Bed(-27), static random => Avenue(random)),
        new("Ambient_SideStreet", SoundKind.Bed(-33), static random => SideStreet(random)),
        new("Ambient_Station", SoundKind.Bed(-32), static random => Station(random)),
        new("Ambient_Park", SoundKind.Bed(-31), static random => Leaves(random)),
        new("Ambient_Quay", SoundKind.Bed(-29), static random => Quay(random)),
        new("Ambient_Plaza", SoundKind.Bed(-30), static random => [Crowd(random, 24, 16), Crowd(random, 24, 16)]),
        new("Ambient_Crowd", SoundKind.Bed(-30), static random => [Crowd(random, 22, 13), Crowd(random, 22, 13)]),
        new("Ambient_Fields", SoundKind.Bed(-33),
            static random => Noise(random, 26, 2, new(700, 1300, 1, 3), new(1300, 2200, 0.4f, 3.5f), new(3500, 11000, 0.45f, 4))),
        new("Ambient_Wind", SoundKind.Bed(-32),
            static random => Noise(random, 30, 2, new(220, 360, 1, 3.5f), new(400, 660, 0.7f, 4), new(720, 1250, 0.35f, 5),
                new(2500, 9000, 0.08f, 5))),
        new("Ambient_Night", SoundKind.Bed(-31), static random => Night(random)),
        new("Ambient_Sea", SoundKind.Bed(-27), static random => Surf(random)),
        new("Ambient_Rain", SoundKind.Bed(-24) with { AboveAir = 9 }, static random => Rain(random)),
        new("Ambient_Hail", SoundKind.Bed(-23) with { AboveAir = 9 }, static random => Hail(random)),
        new("Ambient_Snow", SoundKind.Bed(-38), static random => Bands(random, 22, new(260, 560, 1, 2), new(600, 1300, 0.5f, 2.5f))),
        new("Ambient_Underwater", SoundKind.Bed(-30) with { LostOnSmallSpeakers = 6, AboveAir = 60 }, static random =>
        {
            var water = Bands(random, 20, new(120, 300, 1, 2), new(300, 620, .5f, 2));
            for (var i = 0; i < 60; i++)
                water.Ping(20 * random.NextSingle(), 260 + 380 * random.NextSingle(), .03f, .02f, 1.7f);
            return water;
        }),
        .. Enumerable.Range(0, 4).Select(static take => new Sound($"Thunder_{take}", new SoundKind(-18), random => Thunder(random, take))),
    ];

    /// <summary>Makes a crowd of people who talk, too far away to be understood.</summary>
    internal static Ring Crowd(Random random, float length, int people)
    {
        var crowd = new Ring(length);
        for (var i = 0; i < people; i++)
        {
            // Even numbers get a low pitch of 95 to 135, odd ones a high pitch of 175 to 220 and a
            // larger mouth value. A crowd of 13 thus has seven low voices and six high ones.
            var (pitch, mouth) = i % 2 == 0 ? (95 + 40 * random.NextSingle(), 1f) : (175 + 45 * random.NextSingle(), 1.15f);
            var level = .35f + .65f * random.NextSingle();
            // Each person fills the whole length with lines. The body moves at by the duration of
            // the line, and the loop then adds a pause of up to 1.6 seconds. Only the start is
            // tested, so the last line may reach beyond length.
            for (var at = 3 * random.NextSingle(); at < length; at += 1.6f * random.NextSingle())
            {
                var line = Voices.Talk(random, pitch, mouth, 4 + random.Next(6));
                crowd.Lay(at, line, _ => level);
                at += line.Samples.Length / (float)Ring.Rate;
            }
        }
        // Filtering after the mix muffles all voices in one go. What a caller adds to the result,
        // like the cups of Thing/Cafe, isn't muffled.
        return crowd.Pass(Filter.Low(4000)).Pass(Filter.High(200));
    }

    internal static Ring Bands(Random random, float length, params Band[] bands) => Noise(random, length, 1, bands)[0];

    /// <summary>Makes noise for each side. The sides differ, but have the same gusts.</summary>
    static Ring[] Noise(Random random, float length, int sides, params Band[] bands)
    {
        var whole = Enumerable.Range(0, sides).Select(_ => new Ring(length)).ToArray();
        foreach (var (from, to, level, gusts) in bands)
        {
            // Made once for each band, outside the loop over the sides, so that a gust rises on
            // both sides together. The hiss and the filters are made inside it, which keeps the
            // sides different. Gusts of 0 give a swell of 1 throughout.
            var swell = Gusts(random, length, gusts);
            foreach (var side in whole)
            {
                // The two outer filters remove the noise well outside of the band.
                var noise = new Ring(length).Add(0, length, _ => Hiss(random))
                    .Pass(Filter.Chain(Filter.Band(from, to), Filter.High(from * 0.7f), Filter.Low(to * 1.2f)));
                // The gain cancels the measured loudness and brings the band to -30 before level
                // applies, so levels can be compared however wide the bands are. A band measured
                // at -24 is multiplied by 10^(-6/20), about 0.5.
                side.Mix(noise.Swell(swell), level * MathF.Pow(10, (-30 - Loudness.Of([noise], true)) / 20));
            }
        }
        return whole;
    }

    /// <summary>Returns a slowly varying loudness without audible repetition, which fits the length of the loop.</summary>
    static Func<float, float> Gusts(Random random, float length, float decibels)
    {
        // Each wave makes a whole number of turns in the loop, so the loudness ends where it
        // began. A length of 20 gives 8 waves with 1 to 8 turns, the fastest taking 2.5 seconds.
        // Max keeps one wave for shorter loops, as the division by waves.Length needs.
        var waves = Enumerable.Range(1, Math.Max((int)(length / 2.5f), 1))
            .Select(turns => (Turns: turns, Start: random.NextSingle())).ToArray();
        var looks = (int)(length / Look);
        // The root scales the sum of the sines to an effective value of 1, so decibels is the
        // typical deviation and not a limit: 8 waves could reach 4 times as much if their peaks
        // met.
        var levels = Enumerable.Range(0, looks + 1).Select(look => MathF.Pow(10, decibels / 20 * MathF.Sqrt(2f / waves.Length)
            * waves.Sum(wave => MathF.Sin(MathF.Tau * (wave.Start + wave.Turns * look / (float)looks))))).ToArray();
        return time =>
        {
            // Staying just below looks keeps the index (int)place + 1 inside the array when time
            // equals length. With a length of 20 and 400 steps, time 7.02 gives place 140.4, which
            // is 60 percent of value 140 and 40 percent of value 141.
            var place = Math.Clamp(time / length * looks, 0, looks - 0.001f);
            return float.Lerp(levels[(int)place], levels[(int)place + 1], place % 1);
        };
    }

    /// <summary>A steady rush, fine drops on stone, and large ones that fall into puddles.</summary>
    static Ring[] Rain(Random random)
    {
        const float length = 20;
        var rain = Noise(random, length, 2, new(220, 520, 1, .4f), new(520, 1200, 0.45f, .4f),
            new(1200, 2600, 0.5f, .4f), new(2600, 5500, 0.6f, .4f), new(5500, 13000, 0.6f, .5f));
        foreach (var side in rain)
        {
            // Each side gets 4400 drops of its own. The fifth power leaves only few of them loud:
            // a draw of 0.5 gives .14 / 32, about .004.
            for (var drop = 0; drop < 220 * length; drop++)
                side.Ping(random.NextSingle() * length, 1800 + 7000 * random.NextSingle(), .0012f, .14f * MathF.Pow(random.NextSingle(),
                    5));
            for (var drop = 0; drop < 7 * length; drop++)
                side.Ping(random.NextSingle() * length, 480 + 900 * random.NextSingle(), .005f + .01f * random.NextSingle(),
                    .05f * MathF.Pow(random.NextSingle(), 2), 1.5f);
        }
        return rain;
    }

    /// <summary>Grains of ice on stone, and on the metal of cars and window sills.</summary>
    static Ring[] Hail(Random random)
    {
        const float length = 16;
        var hail = Noise(random, length, 2, new(230, 520, 1, .6f), new(520, 1200, 0.5f, .6f), new(1200, 3000, 0.35f, .8f),
            new(3000, 12000, 0.4f, .8f));
        foreach (var side in hail)
        {
            for (var grain = 0; grain < 210 * length; grain++)
                side.Ping(random.NextSingle() * length, 1800 + 7500 * random.NextSingle(), .0012f,
                    .3f * MathF.Pow(random.NextSingle(), 3));
            for (var grain = 0; grain < 20 * length; grain++)
                side.Ping(random.NextSingle() * length, 480 + 620 * random.NextSingle(), .011f, .07f * random.NextSingle());
        }
        return hail;
    }

    /// <summary>Distant cars behind the houses.</summary>
    static Ring[] City(Random random)
    {
        var city = Noise(random, 44, 2, new(90, 200, 0.3f, 1.5f), new(220, 480, 1, 1), new(480, 1400, 0.7f, 1.5f),
            new(1800, 6000, 0.1f, 2));
        for (var car = 0; car < 12; car++)
            Pass(city, random, 4 + 4 * random.NextSingle(), 320, 850, .03f + .03f * random.NextSingle(), 2);
        return city;
    }

    /// <summary>
    /// The sleeping city: wind in the streets, single cars far away, and a train that blows its horn twice and passes.
    /// </summary>
    static Ring[] Night(Random random)
    {
        // The joints of the rails and the horn are both placed relative to train, so changing it
        // moves the whole event. The horn blows at 14 and 15.8 seconds, before the first joint at
        // 19.
        const float length = 56, train = 17, lasts = 21;
        var night = Noise(random, length, 2, new(210, 380, 0.5f, 1.5f), new(380, 800, 0.3f, 2), new(800, 2000, 0.12f, 2),
            new(2500, 9000, 0.1f, 3));
        for (var car = 0; car < 4; car++)
            Pass(night, random, 7 + 4 * random.NextSingle(), 300, 900, .08f, 3);
        foreach (var (i, side) in night.Index())
        {
            // Two axles cross each joint of the rails.
            for (var at = 2f; at < lasts - 2; at += 1.15f)
                foreach (var axle in new[] { 0, .19f })
                    side.Noise(random, train + at + axle, 320, 1100, .012f, .09f, .22f * MathF.Pow(MathF.Sin(MathF.PI * at / lasts), 2));
            // The tone lasts 1.5 seconds longer than the blow, so that the fade falls to e^-5,
            // below one percent, before it is cut off. The second side starts .02 seconds later
            // than the first.
            foreach (var (at, blows) in new[] { (train - 3, 1.3f), (train - 1.2f, 2.2f) })
                foreach (var (pitch, level) in new[] { (311f, 1f), (370, .8f), (466, .6f), (622, .25f), (740, .15f) })
                    side.Add(at + .02f * i, blows + 1.5f, time => MathF.Sin(MathF.Tau * pitch * time) * level * .014f
                        * Math.Min(time / .25f, 1) * (time < blows ? 1 : MathF.Exp((blows - time) / .3f)));
        }
        return night;
    }

    /// <summary>Tyres on asphalt, one car after the other.</summary>
    static Ring[] Avenue(Random random)
    {
        var avenue = Noise(random, 36, 2, new(80, 180, 0.65f, 1), new(180, 420, 1, 1), new(420, 1100, 0.35f, 1.2f),
            new(1000, 2400, 0.3f, 1.2f), new(2400, 8000, 0.18f, 1.2f));
        for (var car = 0; car < 18; car++)
        {
            // Drawn before the duration in the call below. Moving this expression into the call
            // would swap the two draws and change the sound for a given seed.
            var loud = .06f + .07f * random.NextSingle();
            Pass(avenue, random, 3 + 2 * random.NextSingle(), 350, 1250, loud, 5);
        }
        return avenue;
    }

    /// <summary>A quiet street, with ventilation somewhere above.</summary>
    static Ring[] SideStreet(Random random)
    {
        var street = Noise(random, 24, 2, new(260, 400, 1, 1), new(400, 640, 0.2f, 1.5f), new(1200, 3000, 0.1f, 1.5f),
            new(3000, 9000, 0.1f, 2));
        // Rounding gives each tone whole turns in 24 seconds, so that the hum has no jump where
        // the loop restarts. These pitches are whole already and stay unchanged; 240.3 would
        // become 5767 / 24, about 240.29.
        foreach (var side in street)
            foreach (var (pitch, level) in new[] { (240f, .006f), (361f, .004f), (482f, .002f) })
                side.Add(0, 24, time => MathF.Sin(MathF.Tau * MathF.Round(pitch * 24) / 24 * time) * level);
        return street;
    }

    /// <summary>Humming lamps and coolers below a roof.</summary>
    static Ring[] Station(Random random)
    {
        var station = Noise(random, 20, 2, new(300, 500, 0.4f, .4f), new(1400, 2600, 0.25f, .4f));
        foreach (var side in station)
            foreach (var (pitch, level) in new[] { (200f, .012f), (400f, .024f), (600f, .006f), (1600f, .003f), (1800f, .002f) })
                side.Add(0, 20, time => MathF.Sin(MathF.Tau * pitch * time) * level);
        return station;
    }

    /// <summary>Gusts in the trees, and single leaves.</summary>
    static Ring[] Leaves(Random random)
    {
        const float length = 36;
        var park = Noise(random, length, 2, new(200, 360, 1, 1.5f), new(420, 1000, 0.2f, 2), new(1500, 3500, 0.4f, 3.5f),
            new(3500, 12000, 0.5f, 4));
        foreach (var side in park)
            for (var leaf = 0; leaf < 25 * length; leaf++)
                side.Noise(random, random.NextSingle() * length, 2500, 10000, .003f, .005f, .016f * MathF.Pow(random.NextSingle(), 3));
        return park;
    }

    /// <summary>Waves that hit a wall and run back from it.</summary>
    static Ring[] Quay(Random random)
    {
        const float length = 34;
        var quay = Noise(random, length, 2, new(90, 200, 0.55f, 1.5f), new(550, 950, 0.8f, 1.5f), new(1500, 8000, 0.25f, 2));
        for (var wave = 0; wave < 26; wave++)
        {
            // Each wave starts in the first 70 percent of its own slot of about 1.3 seconds, so
            // the waves are irregular but keep their order.
            var at = (wave + .7f * random.NextSingle()) / 26 * length;
            var loud = .06f + .1f * random.NextSingle();
            var side = quay[random.Next(2)];
            side.Noise(random, at, 420, 900, .18f, .12f, loud).Noise(random, at + .2f, 700, 1500, .12f, .25f, loud * .5f);
            for (var bubble = 0; bubble < 7; bubble++)
                side.Ping(at + .15f + .5f * random.NextSingle(), 330 + 620 * random.NextSingle(), .012f + .015f * random.NextSingle(),
                    loud * .35f * random.NextSingle(), 1.4f);
        }
        return quay;
    }

    /// <summary>Waves that break and run out over stones.</summary>
    static Ring Surf(Random random)
    {
        const float length = 42;
        var sea = Bands(random, length, new(240, 520, 0.6f, 1.5f), new(480, 1400, 0.35f, 1.5f));
        for (var at = 0f; at < length - 3; at += 4.5f + 3 * random.NextSingle())
        {
            var loud = .12f + .1f * random.NextSingle();
            sea.Noise(random, at, 240, 620, 1.6f, .7f, loud).Noise(random, at + 1.1f, 500, 1500, .6f, .7f, loud)
                .Noise(random, at + 1.3f, 1600, 9000, .5f, .9f, loud * .8f);
        }
        return sea;
    }

    /// <summary>Thunder: the nearer it is, the sharper its crack; then it rolls along the clouds.</summary>
    static Ring Thunder(Random random, int distance)
    {
        // Distance runs from 0 to 3. At 3 the crack still spans 1500 to 2900 with a level of .18;
        // at 4 its upper frequency would be 1200, below the lower one, so a further thunder needs
        // other factors.
        var thunder = new Ring(9).Noise(random, 0, 1500, 8000 - 1700 * distance, .004f + .02f * distance, .05f, .6f - .14f * distance)
            .Noise(random, 0, 300, 1900 - 400 * distance,
            .012f + .03f * distance, .09f + .03f * distance, 1.1f - .25f * distance);
        var at = .08f;
        // Rolls start .12 to .74 seconds apart. Even with the longest gaps the thirteenth starts
        // at .08 + 12 * .74 = 8.96, just inside the 9 seconds of the ring.
        for (var roll = 0; roll < 13; roll++, at += .12f + .62f * random.NextSingle())
            thunder.Noise(random, at, 160, 640 - 26 * roll, .05f + .1f * random.NextSingle(), .2f + .25f * random.NextSingle(),
                (.35f + .65f * random.NextSingle()) * MathF.Exp(-roll / 6f));
        return thunder;
    }

    /// <summary>Adds something that passes from one side to the other. The sharper its peak, the nearer it is.</summary>
    static void Pass(Ring[] sides, Random random, float lasts, float from, float to, float loud, float peak)
    {
        // A filter carries memory from sample to sample, so each passing sound makes its own.
        var band = Filter.Band(from, to);
        // Peak narrows the swell: a quarter of the way through, the level is .5 of loud with a
        // peak of 2, but only .18 with 5.
        var sound = new Ring(lasts).Add(0, lasts, time => band(Hiss(random)) * loud * MathF.Pow(MathF.Sin(MathF.PI * time / lasts), peak));
        var at = random.NextSingle() * sides[0].Samples.Length / Ring.Rate;
        var first = random.Next(2);
        // Cosine and sine exchange the sides at constant power, as their squares add up to 1;
        // halfway both are .71. This needs exactly two sides, since the other one is found as 1 -
        // first.
        sides[first].Lay(at, sound, time => MathF.Cos(MathF.PI / 2 * time / lasts));
        sides[1 - first].Lay(at, sound, time => MathF.Sin(MathF.PI / 2 * time / lasts));
    }

    static float Hiss(Random random) => random.NextSingle() * 2 - 1;
}
