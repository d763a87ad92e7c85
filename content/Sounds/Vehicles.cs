/*
 * Synthesizes the sounds of vehicles and lists them in All, where each entry pairs a name and a
 * kind with a function that takes a Random and returns a filled Ring. Short sounds are chained
 * inside the list, and longer ones have methods of their own. These layer strikes, noises and
 * tones on a ring and filter it, and what is added after a filter stays untouched by it, so the
 * order of the calls shapes the sound. Loops such as Engine, Scream and Motor fit whole cycles
 * into their length. Engine and Spin share the cylinder table and Push.
 */
namespace Soundscape;

/// <summary>Makes the sounds of cars and trams: engines, tyres, doors and crashes.</summary>
static class Vehicles
{
    /// <summary>Revolutions a minute for which the engine has a clip. The game blends two of them.</summary>
    static readonly int[] revs = [850, 1500, 2400, 3500, 4900, 6500];

    /// <summary>A siren that rises and falls, and ends on its first pitch.</summary>
    static Ring Siren()
    {
        const float length = 4, middle = 880, reach = 260;
        var siren = new Ring(length);
        siren.Add(0, length, static time =>
        {
            // The turns are the integral of a pitch that goes from 880 to 1140 after one second,
            // to 620 after three and back. Pitch times time would be wrong while the pitch moves.
            // At four seconds the cosine term is zero again and 880 * 4 = 3520 whole turns remain,
            // so the loop closes.
            var turns = middle * time + reach * length / MathF.Tau * (1 - MathF.Cos(MathF.Tau * time / length));
            var phase = turns % 1 * MathF.Tau;
            return .3f * (MathF.Sin(phase) + .55f * MathF.Sin(2 * phase) + .4f * MathF.Sin(3 * phase) + .28f * MathF.Sin(4 * phase)
                + .18f * MathF.Sin(5 * phase) + .12f * MathF.Sin(7 * phase));
        });
        return siren;
    }

    /// <summary>Strength of each of the four cylinders, and its delay as a share of the time to the next one.</summary>
    static readonly (float Level, float Late)[] cylinders = [(1, 0), (.82f, .025f), (1.1f, .008f), (.92f, .032f)];

    static readonly SoundKind crash = new(-20), tyre = SoundKind.Engine with { Loudness = -24 }, fire = SoundKind.Bed(-26);

    /// <summary>
    /// Each access builds the list anew. Engine names contain the numbers of revs, as in
    /// Vehicle/Engine_850rpm, so a change of that table renames sounds.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        .. revs.Select(static rpm => new Sound($"Vehicle/Engine_{rpm}rpm", SoundKind.Engine, random => Engine(random, rpm))),
        // A slow and heavy engine with a knock.
        new("Vehicle/Diesel", SoundKind.Engine, static random =>
        {
            const int rpm = 850;
            // The filter must come before the knocks, because their noise lies above 1300 and
            // would be dulled with the engine.
            var engine = Engine(random, rpm).Pass(Filter.Chain(Filter.Boost(140, 5), Filter.Low(1300)));
            // Pulses are 30 / rpm seconds apart, here .035, so each of the 84 pulses gets a knock.
            // The margin of .01 keeps rounding in the running sum from adding an 85th at the end,
            // which would double the first one in a loop.
            for (var at = 0f; at < engine.Samples.Length / (float)Ring.Rate - 0.01f; at += 30f / rpm)
                engine.Thud(at, 210, .008f, .12f).Noise(random, at, 1300, 6500, .0016f, .006f, .5f);
            return engine;
        }),
        new("Vehicle/Start", SoundKind.Thing with { Loudness = -23 }, static random => Start(random)),
        new("Vehicle/Stop", SoundKind.Thing, static random => Spin(random, .7f, static time => 780 * MathF.Exp(-time * 4) + 90,
            static time => Math.Min(time / .02f, 1) * MathF.Exp(-time * 5))),
        new("Vehicle/Gear", SoundKind.Thing with { Loudness = -32 }, static random => new Ring(.3f).Thud(0, 150, .014f, .08f)
            .Noise(random, .01f, 600, 2000, .002f, .008f, .6f).Ping(.012f, 410, .014f, .1f)),
        new("Vehicle/Light", SoundKind.Click, static random => new Ring(.12f).Noise(random, 0, 900, 2600, .0016f, .004f, .6f)
            .Ping(0, 520, .008f, .15f)),
        new("Vehicle/Roll", tyre, static random => Surroundings.Bands(random, 6, new(90, 260, 1), new(260, 700, .8f),
            new(700, 1500, .25f), new(1500, 7000, .2f))),
        new("Vehicle/Roll_Grass", tyre with { Loudness = -26 }, static random => Surroundings.Bands(random, 5, new(130, 420, 1, 1),
            new(420, 900, .5f, 1), new(1100, 2200, .15f, 1.5f), new(2200, 8000, .15f, 1.5f))),
        new("Vehicle/Roll_Gravel", tyre, static random =>
        {
            var stones = Surroundings.Bands(random, 5, new(130, 420, .6f, .5f), new(420, 1200, .6f, .8f));
            // These are 220 stones a second. Squaring the random number makes loud ones rare: half
            // of them stay below a quarter of the full .16.
            for (var stone = 0; stone < 1100; stone++)
                stones.Noise(random, 5 * random.NextSingle(), 700, 2600, .0018f, .003f + .005f * random.NextSingle(),
                    .16f * MathF.Pow(random.NextSingle(), 2));
            return stones;
        }),
        // Water that the wheels throw up in the rain.
        new("Vehicle/Spray", tyre with { Loudness = -26 }, static random => Surroundings.Bands(random, 5, new(350, 900, 1, .5f),
            new(900, 2600, .5f, .5f), new(2600, 11000, .7f, .5f))),
        new("Vehicle/Brake", tyre with { Loudness = -30 }, static random => Surroundings.Bands(random, 3, new(380, 900, 1),
            new(900, 1700, .5f), new(1700, 8000, .25f))),
        new("Vehicle/Skid", tyre with { Loudness = -22 }, static random => Skid(random)),
        new("Vehicle/Door_Open", SoundKind.Thing, static random => new Ring(.6f).Noise(random, 0, 1700, 8000, .0016f, .006f, .4f)
            .Noise(random, .035f, 1500, 7000, .0016f, .006f, .5f).Ping(.036f, 165, .03f, .2f).Noise(random, .09f, 300, 1000, .09f, .08f,
                .3f)),
        new("Vehicle/Door_Close", SoundKind.Thing with { Loudness = -24 }, static random => new Ring(.6f).Thud(0, 88, .036f, .28f)
            .Noise(random, 0, 260, 1200, .002f, .03f, 1).Ping(0, 214, .03f, .16f).Noise(random, .004f, 2000, 7000, .0016f, .005f, .25f)
            .Noise(random, .028f, 2600, 8000, .0016f, .005f, .14f)),
        new("Vehicle/Horn", SoundKind.Horn, static _ => Horn(.62f, isLoop: false)),
        new("Vehicle/Horn_Held", SoundKind.Horn with { IsLoop = true }, static _ => Horn(1, isLoop: true)),
        new("Vehicle/Siren", SoundKind.Horn with { Loudness = -20, IsLoop = true }, static _ => Siren()),
        new("Vehicle/Alarm", SoundKind.Horn with { Loudness = -22 }, static _ => Alarm()),
        new("Vehicle/Pop", SoundKind.Thing, static random => new Ring(.4f).Thud(0, 130, .02f, .2f).Noise(random, 0, 330, 1500, .0016f,
            .016f, 1)
            .Noise(random, .07f, 250, 1100, .0016f, .012f, .5f)),
        new("Vehicle/Bump", SoundKind.Thing, static random => new Ring(.5f).Thud(0, 105, .04f, .14f).Noise(random, 0, 330, 1200, .003f,
            .03f, 1)
            .Ping(.03f, 236, .03f, .08f)),
        new("Vehicle/Hit_Person", SoundKind.Thing with { Loudness = -22 }, static random => new Ring(.5f).Thud(0, 110, .045f, .18f)
            .Noise(random, 0, 330, 1300, .003f, .035f, 1)),
        .. Enumerable.Range(0, 3).Select(static take => new Sound($"Vehicle/Crash_{take}", crash, random => Crash(random, 14))),
        .. Enumerable.Range(0, 3).Select(static take => new Sound($"Vehicle/Knock_{take}", crash with { Loudness = -23 }, random =>
            Crash(random, 4))),
        new("Vehicle/Hiss", fire with { Loudness = -32 }, static random => Surroundings.Bands(random, 4, new(900, 2200, .6f),
            new(2200, 10000, 1), new(350, 900, .3f))),
        new("Vehicle/Fire", fire, static random =>
        {
            var flames = Surroundings.Bands(random, 8, new(120, 420, 1, 2), new(420, 1100, .6f, 2.5f));
            for (var crackle = 0; crackle < 130; crackle++)
                flames.Noise(random, .2f + 5.5f * random.NextSingle(), 1500, 9000, .0016f, .002f + .006f * random.NextSingle(),
                    .5f * random.NextSingle());
            return flames;
        }),
        new("Vehicle/Tram_Roll", tyre, static random => OnRails(random)),
        new("Vehicle/Tram_Motor", tyre with { Loudness = -28 }, static random => Motor(random)),
        new("Vehicle/Tram_Squeal", tyre with { Loudness = -30 },
            static random => Scream(random, Surroundings.Bands(random, 4, new Surroundings.Band(450, 1100, .5f)),
            (587, .03f), (880, .02f), (1174, .008f))),
        new("Vehicle/Tram_Bell", SoundKind.Horn with { Loudness = -22 }, static random => Bell(random)),
        new("Vehicle/Doors_Open", SoundKind.Thing, static random => new Ring(1).Noise(random, 0, 700, 2300, .02f, .07f, .7f)
            .Noise(random, .16f, 300, 1100, .12f, .1f, .5f).Thud(.62f, 130, .02f, .12f).Noise(random, .62f, 350, 1300, .003f, .02f, .6f)),
        new("Vehicle/Doors_Close", SoundKind.Thing, static random => new Ring(1.2f).Noise(random, 0, 300, 1100, .14f, .1f, .5f)
            .Thud(.5f, 120, .03f, .16f).Noise(random, .5f, 320, 1300, .003f, .026f, .9f).Noise(random, .58f, 700, 2300, .02f, .08f, .6f)),
        new("Vehicle/Explosion", new SoundKind(-17), static random => Explosion(random)),
    ];

    /// <summary>An engine: the pulses of the cylinders through an exhaust, the air between them, and ticking valves.</summary>
    static Ring Engine(Random random, int rpm)
    {
        // There are four pulses in two revolutions. The clip has whole cycles, so that the loop closes.
        var cycles = MathF.Round(3f * rpm / 120);
        // A cycle takes 120 / rpm seconds, and the count is rounded to come near three seconds: at
        // 850 rpm, 21.25 becomes 21 cycles, or 2.96 seconds.
        var length = cycles * 120 / rpm;
        var engine = new Ring(length);
        var air = Filter.Band(350, 1500);
        var width = .00115f - .0004f * rpm / 6500;
        for (var pulse = 0; pulse < cycles * 4; pulse++)
        {
            var (level, late) = cylinders[pulse % 4];
            level *= 1 + .08f * (random.NextSingle() - .5f);
            // Delay and jitter add up to at most .052 of the gap between pulses, so the last pulse
            // still starts before the end. Below, the negative push is 2.6 times as wide and .42
            // times as high, which nearly cancels the area of the first and leaves little constant
            // offset.
            var at = (pulse + late + .02f * random.NextSingle()) * length / (cycles * 4);
            // The opening valve adds a crack.
            engine.Strike(at).Add(at, width * 30, time => (Push(time, width) - .42f * Push(time, width * 2.6f) + .4f * Push(time, .0003f)
                + .5f * air(random.NextSingle() - .5f) * Push(time, width * 5)) * level);
        }
        // The results of Pass and Change are dropped, so both have to alter the ring in place. The
        // last cut-off rises from 2510 at 850 rpm to 5900 at 6500, which makes a fast engine
        // brighter.
        engine.Pass(Filter.Chain(Filter.High(90), Pipe(.0083f, .45f), Pipe(.0013f, .35f), Filter.Boost(330, 2), Filter.Boost(800, 8),
            Filter.Boost(1700, 9), Filter.Low(2000 + rpm * .6f)));
        // Squeezes peaks into the range from -1 to 1. The valves are added afterwards, so that
        // loud pulses don't squash them.
        engine.Change(sample => MathF.Tanh(sample * 1.3f));
        return AddValves(random, engine, (int)cycles * 4, .3f);
    }

    /// <summary>Adds the ticking of valves and the hiss of the fan, which are heard directly and not through the exhaust.</summary>
    internal static Ring AddValves(Random random, Ring engine, int valves, float level)
    {
        var length = engine.Samples.Length / (float)Ring.Rate;
        // Puts a tick 30 to 40 percent into each of the equal slots. Engine asks for one slot per
        // pulse, so its ticks fall between the bangs.
        for (var valve = 0; valve < valves; valve++)
            engine.Noise(random, (valve + .3f + .1f * random.NextSingle()) * length / valves, 2200, 9500, .0016f, .0025f,
                level * (.6f + .8f * random.NextSingle()));
        return engine.Mix(Surroundings.Bands(random, length, new Surroundings.Band(1800, 9000, 1)), level);
    }

    /// <summary>
    /// Returns the resonance of a pipe: waves are reflected at its open end with their sign changed, and lose brightness each time.
    /// </summary>
    static Func<float, float> Pipe(float seconds, float answer)
    {
        // A circular buffer of past outputs. The time must cover at least one sample, or the array
        // is empty and the remainder below divides by zero. The returned function owns the buffer,
        // filter and position, so each ring needs its own pipe.
        var way = new float[(int)(seconds * Ring.Rate)];
        var dull = Filter.Low(1600);
        var at = 0;
        return sample =>
        {
            // Now at points to the oldest output, made way.Length calls ago, which is read before
            // the new one replaces it. With an answer of .45, a pulse of 1 returns as -.45 at
            // most, then .2, so an answer below 1 dies away.
            at = (at + 1) % way.Length;
            return way[at] = sample - answer * dull(way[at]);
        };
    }

    /// <summary>
    /// Starts at 0, peaks at 1 when time equals width, and fades to .74 after two widths and .09
    /// after five. Its area is proportional to width.
    /// </summary>
    static float Push(float time, float width) => time / width * MathF.Exp(1 - time / width);

    /// <summary>A starter motor that turns the engine until it fires.</summary>
    static Ring Start(Random random)
    {
        var start = new Ring(1.5f);
        // The gears of the starter whine, and each cylinder slows them down for a moment.
        start.Add(0, .58f, static time =>
        {
            // Six harmonics, each weakened by its number, make a buzz on 208 hertz. Its loudness
            // swings with a period of .105 seconds, which is also the spacing of the turns below,
            // so both must change together.
            var whine = 0f;
            for (var h = 1; h < 7; h++)
                whine += MathF.Sin(MathF.Tau * h * 208 * time) / h;
            return whine * .1f * (.6f + .4f * MathF.Sin(MathF.Tau * time / .105f))
                * Math.Min(time / .03f, 1) * Math.Clamp((.58f - time) / .05f, 0, 1);
        });
        for (var turn = 0; turn < 5; turn++)
            start.Noise(random, turn * .105f, 380, 1300, .012f, .03f, .5f).Ping(turn * .105f, 205 + turn * 4, .035f, .14f);
        // The engine is silent until .5 seconds and overlaps the end of the whine. It jumps from
        // 300 to about 1240 rpm at .55, peaks at 1750 at .75 and settles at 850.
        return start.Mix(Spin(random, 1.5f, static time => time < .55f ? 300 : 850 + 900 * MathF.Exp(-MathF.Pow((time - .75f) / .22f, 2)),
            static time => Math.Clamp((time - .5f) / .08f, 0, 1) * Math.Clamp((1.5f - time) / .3f, 0, 1)), .8f);
    }

    /// <summary>An engine whose speed changes.</summary>
    static Ring Spin(Random random, float length, Func<float, float> rpm, Func<float, float> loudness)
    {
        var (ring, valves) = (new Ring(length), new Ring(length));
        var (at, pulse) = (0f, 0);
        // Stops .05 seconds early, so that the last pulse of .03 seconds fits in. The speed must
        // stay positive, because a negative one would move the time backwards and the loop might
        // not end.
        while (at < length - .05f)
        {
            var level = loudness(at) * cylinders[pulse++ % 4].Level * (1 + .1f * (random.NextSingle() - .5f));
            ring.Strike(at).Add(at, .03f, time => (Push(time, .00108f) - .42f * Push(time, .0028f)) * level);
            valves.Noise(random, at, 1800, 8000, .0016f, .004f, .4f * level);
            // The speed at this pulse sets the gap to the next: .1 seconds at 300 rpm.
            at += 30 / rpm(at);
        }
        return ring.Pass(Filter.Chain(Filter.High(150), Filter.Boost(420, 6), Filter.Boost(820, 7), Filter.Low(1900)), false)
            .Mix(valves, 1);
    }

    /// <summary>Skidding tyres: rough tones with wandering pitches above a scrape.</summary>
    static Ring Skid(Random random) => Scream(random,
        Surroundings.Bands(random, 4, new(500, 1300, .8f), new(1300, 2300, .2f), new(2300, 9000, .2f)),
        (610, .05f), (890, .04f), (1310, .012f));

    /// <summary>Adds tones with wandering pitches to a noise. They fit the length of the loop.</summary>
    static Ring Scream(Random random, Ring noise, params (float Pitch, float Level)[] tones)
    {
        var length = noise.Samples.Length / (float)Ring.Rate;
        foreach (var (pitch, level) in tones)
        {
            // ToArray is needed, because a lazy query would draw new random starts at each sample
            // and turn the tone into noise. Each tone has its own starts and wanders
            // independently.
            var ways = new[] { 2, 3, 5, 8, 13, 41 }.Select(turns => (Turns: turns, Start: random.NextSingle())).ToArray();
            noise.Add(0, length, time =>
            {
                var (bend, strength) = (0f, 1f);
                foreach (var (turns, start) in ways)
                {
                    var way = MathF.Sin(MathF.Tau * (start + turns * time / length));
                    // The bend counts cycles, not hertz. Dividing by turns gives slow and fast
                    // ways the same reach in pitch, about 110 hertz each in a ring of four
                    // seconds.
                    bend += 70 * way / turns;
                    strength += .2f * way;
                }
                var phase = MathF.Tau * (MathF.Round(pitch * length) * time / length + bend);
                return (MathF.Sin(phase) + .4f * MathF.Sin(2 * phase) + .15f * MathF.Sin(3 * phase)) * level * strength;
            });
        }
        return noise;
    }

    /// <summary>The wheels of a tram on steel rails, with two bogies that pass two joints.</summary>
    static Ring OnRails(Random random)
    {
        var rails = Surroundings.Bands(random, 3, new(130, 330, 1), new(330, 820, .8f), new(820, 1700, .2f), new(1700, 8000, .2f));
        // The joints are 1.5 seconds apart, half of the loop, so the beat runs on evenly over the
        // seam. The last axle strikes at 2.52 seconds.
        foreach (var joint in new[] { .2f, 1.7f })
            foreach (var (axle, level) in new[] { (0f, 1f), (.2f, .8f), (.62f, .9f), (.82f, .7f) })
                rails.Thud(joint + axle, 190, .02f, .02f * level).Noise(random, joint + axle, 380, 1300, .004f, .018f, .16f * level)
                    .Noise(random, joint + axle, 1300, 8000, .002f, .008f, .08f * level);
        return rails;
    }

    /// <summary>The electric motor of a tram: several tones close together, and the grinding of its gears.</summary>
    static Ring Motor(Random random)
    {
        // Each pitch below must make whole cycles in this time, as in 223.5 * 4 = 894. With four
        // seconds, a new pitch has to be a multiple of .25.
        const int length = 4;
        var motor = Surroundings.Bands(random, length, new(190, 520, 4), new(520, 1300, 3), new(1300, 6000, 1.2f));
        foreach (var (pitch, level) in new[] { (220f, .3f), (223.5f, .2f), (440.5f, .3f), (660f, .22f), (663.25f, .14f), (1100f, .08f) })
            motor.Add(0, length, time => MathF.Sin(MathF.Tau * (pitch * time % 1)) * level);
        return motor;
    }

    /// <summary>The bell of a tram, struck twice.</summary>
    static Ring Bell(Random random)
    {
        var bell = new Ring(2.4f);
        foreach (var strike in new[] { 0f, .26f })
        {
            bell.Noise(random, strike, 700, 2200, .0018f, .004f, .3f);
            foreach (var (pitch, fade, level) in new[] { (740f, .28f, .3f), (1487f, .2f, .2f),
                (1992f, .12f, .1f), (743f, .28f, .14f), (2840f, .05f, .03f) })
                bell.Ping(strike, pitch, fade, level);
        }
        return bell;
    }

    static Ring Horn(float length, bool isLoop)
    {
        var horn = new Ring(length);
        foreach (var note in new[] { 67, 71 })
            for (var h = 1; h < 14; h++)
            {
                // A held horn needs whole cycles, so that the loop closes.
                var own = Music.Pitch(note);
                // The base pitch is rounded before it is multiplied by h, so that harmonics stay
                // exact multiples and close with the loop too. In one second, 300.4 would become
                // 300.
                var (pitch, level) = ((isLoop ? MathF.Round(own * length) / length : own) * h, .2f / MathF.Pow(h, 1.15f));
                var phase = 0f;
                horn.Add(0, isLoop ? length : length - .02f, time =>
                {
                    // The phase is summed up because a single call starts 3 percent low and slides
                    // up to its pitch. This relies on Add calling the function once per sample and
                    // in order, and on each harmonic having its own phase.
                    phase += pitch * (isLoop ? 1 : 1 - .03f * MathF.Exp(-time / .02f)) / Ring.Rate;
                    return MathF.Sin(phase * MathF.Tau) * level * (isLoop ? 1
                        : Math.Min(time / .018f, 1) * Math.Clamp((length - .02f - time) / .07f, 0, 1));
                });
            }
        return horn.Pass(Filter.Chain(Filter.Boost(1150, 5), Filter.Low(2500)), isLoop);
    }

    static Ring Alarm()
    {
        // Ten calls, .6 seconds apart, fill the six seconds, each with .36 of horn and a pause.
        // The ring in Late has the same length and must change with this one.
        var alarm = new Ring(6);
        for (var call = 0; call < 10; call++)
            alarm.Mix(Late(Horn(.36f, isLoop: false), call * .6f), 1);
        return alarm;

        // Copies a horn to a later place in an empty ring. The time counts from at, so it gives
        // the index, and Math.Min stops rounding from passing the last sample.
        static Ring Late(Ring horn, float at) => new Ring(6)
            .Add(at, .36f, time => horn.Samples[Math.Min((int)(time * Ring.Rate), horn.Samples.Length - 1)]);
    }

    static Ring Crash(Random random, int scraps)
    {
        var crash = new Ring(1.4f).Thud(0, 80, .06f, .4f).Noise(random, 0, 280, 2600, .002f, .07f, 1)
            .Noise(random, 0, 2500, 11000, .0018f, .05f, .7f);
        // Pitches vary by up to 5 percent. Low tones ring longer: about .12 for 183 and .07 for
        // 702.
        foreach (var pitch in new[] { 183f, 431, 702 })
            crash.Clang(0, pitch * (.95f + .1f * random.NextSingle()), .05f + 12 / pitch, .08f);
        for (var scrap = 0; scrap < scraps; scrap++)
            crash.Noise(random, .05f + .7f * random.NextSingle(), 900, 10000, .002f, .01f + .02f * random.NextSingle(),
                .25f * random.NextSingle());
        return crash;
    }

    static Ring Explosion(Random random)
    {
        var bang = new Ring(3.2f).Thud(0, 70, .13f, .35f).Noise(random, 0, 260, 1700, .002f, .12f, 1.3f)
            .Noise(random, .03f, 200, 700, .03f, .38f, .9f)
            .Noise(random, 0, 1700, 10000, .0018f, .09f, .8f);
        for (var scrap = 0; scrap < 22; scrap++)
            bang.Noise(random, .25f + 1.4f * random.NextSingle(), 900, 9000, .002f, .012f + .02f * random.NextSingle(),
                .16f * random.NextSingle());
        // Comes last, so that the sum of all layers stays between -1 and 1: 1.3 becomes .86, while
        // quiet samples hardly change.
        return bang.Change(static sample => MathF.Tanh(sample));
    }
}
