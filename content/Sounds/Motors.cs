/*
 * Builds each clip from short events placed in time, such as firings, blade cracks and slaps, many
 * of them over a bed of filtered noise. All pairs each name and loudness with a recipe that takes
 * a Random and returns a Ring. Twin, Propeller and Rotor finish with Tanh, which rounds off peaks
 * where events pile up. Their lengths hold whole numbers of cycles, turns or slaps, so the rhythm
 * stays even when a clip is repeated.
 */
namespace Soundscape;

/// <summary>Makes the engines of two-wheelers, boats and aircraft.</summary>
static class Motors
{
    /// <summary>Revolutions a minute for which a motorbike's engine has a clip.</summary>
    static readonly int[] revs = [1300, 2600, 4600, 7000];

    /// <summary>
    /// The twin's clips and their names come from revs, so a new entry there adds a clip.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        .. revs.Select(static rpm => new Sound($"Vehicle/Twin_{rpm}rpm", SoundKind.Engine with { Loudness = -20 },
            random => Twin(random, rpm))),
        new("Vehicle/Freewheel", SoundKind.Engine with { Loudness = -34, LostOnSmallSpeakers = 3 }, static random =>
        {
            var hub = new Ring(1);
            // Loudness repeats every three clicks as 0.5, 0.7, 0.9. As 24 is a multiple of 3, the
            // pattern fits the second exactly.
            for (var pawl = 0; pawl < 24; pawl++)
                hub.Noise(random, pawl / 24f, 1700, 3000, .0016f, .004f, .5f + .2f * (pawl % 3));
            return hub;
        }),
        new("Vehicle/Bow", SoundKind.Engine with { Loudness = -25 }, static random =>
        {
            var water = Surroundings.Bands(random, 5, new(180, 520, 1, 1.5f), new(520, 1400, .7f, 2), new(1400, 9000, .45f, 2));
            // The last slap begins at 4.6 s at the latest, which leaves it room to fade within the
            // 5 seconds.
            for (var slap = 0; slap < 9; slap++)
                water.Noise(random, slap * .55f + .2f * random.NextSingle(), 160, 700, .02f, .09f, .5f * random.NextSingle() + .2f);
            return water;
        }),
        new("Vehicle/Propeller", SoundKind.Engine with { Loudness = -19 }, static random => Propeller(random)),
        new("Vehicle/Rotor", SoundKind.Engine with { Loudness = -19 }, static random => Rotor(random)),
        new("Vehicle/Turbine", SoundKind.Engine with { Loudness = -26 }, static random => Turbine(random)),
        new("Vehicle/Warning", SoundKind.Click with { Loudness = -24 }, static _ =>
        {
            var horn = new Ring(.7f);
            // Each beep lasts 0.15 s with a pause of 0.07 s after it. The short ramps at both ends
            // prevent clicks.
            foreach (var at in new[] { 0f, .22f, .44f })
                horn.Strike(at).Add(at, .15f, time => .3f * (MathF.Sin(MathF.Tau * 880 * time) + .3f * MathF.Sin(MathF.Tau * 1760 * time))
                    * Math.Min(time / .004f, 1) * Math.Clamp((.15f - time) / .02f, 0, 1));
            return horn;
        }),
    ];

    /// <summary>Two cylinders that fire close together, followed by a gap.</summary>
    static Ring Twin(Random random, int rpm)
    {
        // A cycle takes two revolutions, hence 120. About 3 seconds are rounded to whole cycles:
        // 1300 rpm gives 32.5, which rounds to the even 32, so the clip lasts 2.95 s.
        var cycles = MathF.Round(3f * rpm / 120);
        var length = cycles * 120 / rpm;
        var engine = new Ring(length);
        var width = .0013f - .0005f * rpm / 7000;
        for (var pulse = 0; pulse < cycles * 2; pulse++)
        {
            // The second cylinder fires 0.375 of a cycle after the first: at 2600 rpm that is 17
            // ms, followed by a gap of 29 ms.
            var (late, level) = pulse % 2 == 0 ? (0f, 1f) : (.375f, .84f);
            level *= 1 + .1f * (random.NextSingle() - .5f);
            // The integer division puts both pulses of a pair into the same cycle: pulse 5 falls
            // at 2.375 cycles, plus a little chance.
            var at = (pulse / 2 + late + .008f * random.NextSingle()) * length / cycles;
            // A slower push in the opposite direction follows the main one, and a very short one
            // adds the crack.
            engine.Strike(at).Add(at, width * 30,
                time => (Push(time, width) - .45f * Push(time, width * 2.4f) + .35f * Push(time, .0003f)) * level);
        }
        engine.Pass(Filter.Chain(Filter.High(100), Filter.Boost(300, 4), Filter.Boost(720, 8), Filter.Boost(1500, 8),
            Filter.Low(1900 + rpm * .5f)));
        // This comes after the filters, so the boosted bands drive the distortion, and before the
        // valves, which stay undistorted.
        engine.Change(static sample => MathF.Tanh(sample * 1.5f));
        return Vehicles.AddValves(random, engine, (int)cycles * 2, .3f);
    }

    /// <summary>
    /// The two blades of a propeller and an engine of six cylinders. Each blade cuts the air with a crack, and they come slowly enough to
    /// be told apart while the engine idles.
    /// </summary>
    static Ring Propeller(Random random)
    {
        // 18 turns a second for 4 seconds make 72 whole turns.
        const int length = 4, turns = 18;
        var plane = Surroundings.Bands(random, length, new(250, 800, .3f, 1), new(800, 2400, .2f, 1.5f), new(2400, 10000, .15f, 1.5f));
        for (var turn = 0; turn < turns * length; turn++)
        {
            foreach (var (blade, strength) in new[] { (0f, 1f), (.5f, .7f) })
            {
                var (at, level) = ((turn + blade + .015f * random.NextSingle()) / turns, strength * (.85f + .3f * random.NextSingle()));
                plane.Add(at, .05f, time => (Push(time, .0016f) - .5f * Push(time, .004f)) * level)
                    .Noise(random, at, 400, 2200, .0016f, .005f, 1.1f * level).Noise(random, at, 2200, 10000, .0016f, .004f, .7f * level);
            }
            // Six cylinders fire three times in each turn, so 54 times a second.
            for (var fire = 0; fire < 3; fire++)
                plane.Add((turn + (fire + .06f * random.NextSingle()) / 3) / turns, .015f, static time => .35f * Push(time, .0011f));
        }
        plane.Pass(Filter.Chain(Filter.High(70), Filter.Boost(560, 4), Filter.Boost(1200, 4)));
        return plane.Change(static sample => MathF.Tanh(sample));
    }

    /// <summary>The blades of a helicopter: each slaps the air, and pushes some of it past the listener.</summary>
    static Ring Rotor(Random random)
    {
        const int length = 6, slaps = 13;
        // The air swells between 0.15 and 1 and is loudest 0.18 of a slap's interval after each
        // slap, about 14 ms.
        var rotor = Surroundings.Bands(random, length, new(300, 1200, .8f, 1.5f), new(1200, 9000, .5f, 2))
            .Swell(static time => .15f + .85f * MathF.Pow(.5f + .5f * MathF.Cos(MathF.Tau * (time * slaps - .18f)), 2));
        for (var slap = 0; slap < slaps * length; slap++)
        {
            // Every second slap is weaker. The 78 slaps are an even number, so the alternation
            // also holds from the end to the start.
            var level = (slap % 2 == 0 ? 1 : .85f) * (.9f + .2f * random.NextSingle());
            rotor.Thud((float)slap / slaps, 92, .015f, .6f * level).Noise(random, (float)slap / slaps, 240, 1100, .006f, .016f, level)
                .Noise(random, (float)slap / slaps, 1500, 8000, .004f, .01f, .55f * level);
        }
        return rotor.Change(static sample => MathF.Tanh(sample));
    }

    /// <summary>The turbine of a helicopter: the whine of its shafts and gears, and the hot air that it blows out.</summary>
    static Ring Turbine(Random random)
    {
        const int length = 6;
        var turbine = Surroundings.Bands(random, length, new(350, 1100, .8f, 1), new(1100, 3500, .6f, 1), new(3500, 12000, .7f, 1));
        // The tones at 612 and 613.5 Hz beat 1.5 times a second. Each pitch completes whole turns
        // in 6 seconds, so no tone jumps when the clip is repeated; a new pitch should too.
        foreach (var (pitch, level) in new[] { (412f, .02f), (612f, .03f), (613.5f, .025f), (971f, .015f), (1224f, .016f), (1838f, .01f) })
            turbine.Add(0, length, time => MathF.Sin(MathF.Tau * (pitch * time % 1)) * level);
        return turbine;
    }

    /// <summary>
    /// Rises from 0 to its peak of 1 when time equals width, then dies away: 0.74 at two widths and
    /// 0.09 at five.
    /// </summary>
    static float Push(float time, float width) => time / width * MathF.Exp(1 - time / width);
}
