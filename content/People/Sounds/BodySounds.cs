/*
 * Synthesises the sounds of a body and writes them to the output as sound files. Each recipe
 * layers thumps and rustles in a Tone, which Finish scales to a given peak before Write stores it.
 * Seeds are fixed, so the noise is the same for each run on the same runtime, and the variants of
 * one sound differ only in that noise.
 */
using Engine.Sound;

namespace People.Sounds;

/// What somebody's body sounds like. Steps lie on several grounds, each a few times, since no two are alike.
static class BodySounds
{
    /// <summary>
    /// Variants are numbered from 0 to 3 at the end of the file name.
    /// </summary>
    internal const int Variants = 4;

    /// A ground by its name, and how a step on it sounds.
    static readonly (string Name, Func<int, float, Tone> Step)[] grounds =
    [
        ("Concrete", static (seed, weight) => new Tone(.22f, seed).Thump(0, 130, 62, .022f, .5f * weight).Rustle(0, 1900, .9f, .001f, .012f, .55f).Rustle(.045f, 2600, 1.2f, .004f, .018f, .28f)),
        ("Grass", static (seed, weight) => new Tone(.30f, seed).Thump(0, 95, 55, .026f, .35f * weight).Rustle(0, 3200, 1.6f, .012f, .034f, .45f).Rustle(.06f, 4300, 1.6f, .02f, .04f, .30f)),
        ("Wood", static (seed, weight) => new Tone(.26f, seed).Thump(0, 210, 118, .034f, .7f * weight).Thump(.004f, 420, 300, .014f, .22f).Rustle(0, 1500, .9f, .001f, .010f, .3f)),
        ("Metal", static (seed, weight) => new Tone(.34f, seed).Thump(0, 180, 105, .03f, .5f * weight).Thump(0, 760, 745, .06f, .16f).Thump(0, 1230, 1215, .045f, .10f).Rustle(0, 2600, .8f, .001f, .01f, .3f)),
        ("Water", static (seed, weight) => new Tone(.42f, seed).Thump(.01f, 180, 90, .03f, .25f * weight).Rustle(0, 1100, .8f, .02f, .07f, .6f).Rustle(.09f, 2300, .7f, .03f, .06f, .35f)),
    ];

    internal static void Add(IOutput output)
    {
        foreach (var (ground, step) in grounds)
            for (var i = 0; i < Variants; i++)
            {
                // The weight scales only the low thump, and Finish levels the whole tone
                // afterwards, so it shifts the balance between thump and noise rather than the
                // final volume. On concrete the thump gets .5 * .8 = .4 here and .65 when running.
                // Walking uses seeds 1, 8, 15 and 22, running 2, 9, 16 and 23, so the two don't
                // share noise.
                Write($"Step_Walk_{ground}_{i}", step(i * 7 + 1, .8f), .34f);
                Write($"Step_Run_{ground}_{i}", step(i * 7 + 2, 1.3f), .5f);
            }
        for (var i = 0; i < Variants; i++)
        {
            // Loudness within a recipe is relative; only the last argument sets the peak. Rustles
            // of one tone draw from the same random numbers in turn, so changing their order
            // changes the sound.
            Write($"Jump_{i}", new Tone(.34f, i + 40).Rustle(0, 1500, .9f, .05f, .045f, .6f).Thump(.01f, 120, 70, .02f, .22f), .3f);
            Write($"Land_{i}", new Tone(.42f, i + 50).Thump(0, 105, 44, .05f, 1).Rustle(0, 1300, .9f, .002f, .022f, .5f).Thump(.055f, 90, 48, .03f, .5f).Rustle(.05f, 1900, 1, .004f, .03f, .3f), .62f);
            Write($"Roll_{i}", new Tone(.95f, i + 60).Rustle(.02f, 1500, .9f, .1f, .07f, .5f).Thump(.22f, 90, 50, .04f, .7f).Rustle(.26f, 1100, .9f, .08f, .08f, .6f).Thump(.52f, 85, 48, .035f, .5f).Rustle(.55f, 1700, .9f, .08f, .06f, .4f), .5f);
            // These thumps rise, because the first pitch is the lower one: the first starts at 380
            // Hz and has reached about 588 Hz after .03 s.
            Write($"Swim_{i}", new Tone(.95f, i + 70).Rustle(0, 700, .7f, .18f, .13f, .8f).Rustle(.2f, 1500, .7f, .1f, .10f, .45f).Thump(.3f, 380, 620, .03f, .10f).Thump(.42f, 450, 760, .025f, .08f), .36f);
            Write($"Sip_{i}", new Tone(.8f, i + 90).Rustle(0, 2400, .5f, .12f, .06f, .4f).Thump(.34f, 260, 150, .03f, .35f).Thump(.56f, 240, 140, .03f, .3f), .16f);
            Write($"Tread_{i}", new Tone(.9f, i + 80).Rustle(0, 520, .7f, .25f, .12f, .7f).Thump(.35f, 340, 560, .03f, .08f), .2f);
        }

        void Write(string name, Tone tone, float loudest) => output.Add($"Audio/Body/{name}.sound", SoundFile.Kind, SoundFile.Write(tone.Finish(loudest), 1, 48000));
    }
}
