/*
 * Describes footsteps and other body sounds as recipes, which are delegates that add thuds, pings
 * and noises to a ring. Two tables hold the recipes, and All turns each row into several Sound
 * entries by way of TakesOf. The delegate inside a Sound makes a new ring when called, lets the
 * recipe change it in place and returns it. Takes of one row share a recipe, so they differ only
 * in name and in what the given Random yields.
 */
namespace Soundscape;

/// <summary>Makes the sounds of people's bodies, such as steps. Each sound has several variants, since no two are alike.</summary>
static class Bodies
{
    /// <summary>
    /// Seven grounds with 7 takes and eleven moves with 4 takes give 93 sounds. Takes count from 0,
    /// so lowering a number removes the highest names, such as Body/Step_Snow_6.
    /// </summary>
    const int Takes = 4, StepTakes = 7;

    /// <summary>The kinds of ground, and how a step sounds on each: the heel, the sole, the toe.</summary>
    static readonly (string Name, Action<Ring, Random> Step)[] grounds =
    [
        ("Concrete", static (ring, random) => Grains(ring.Thud(0, 185 * Near(random), .014f, .16f)
            .Noise(random, 0, 400 * Near(random), 1500, .002f, .013f, 1).Noise(random, .001f, 2500, 9000, .002f, .007f, .34f)
            .Noise(random, Toe(random), 600, 1900 * Near(random), .004f, .018f, .25f + .25f * random.NextSingle()),
            random, .012f, .07f, 16, 1500, 8000, .14f)),
        ("Grass", static (ring, random) => Grains(ring.Thud(0, 150 * Near(random), .016f, .08f)
            .Noise(random, 0, 300, 950 * Near(random), .004f, .026f, .8f).Noise(random, .004f, 1500, 8000, .018f, .035f, .34f)
            .Noise(random, Toe(random), 1200, 7000, .016f, .03f, .2f), random, .01f, .15f, 26, 1800, 9000, .16f)),
        ("Wood", static (ring, random) =>
        {
            // Boards sound different, so each step gets a pitch of its own.
            var board = .88f + .24f * random.NextSingle();
            // The factor, .88 to 1.12, scales the thud and the pings together, so the board keeps
            // its character: at .88 the 190 becomes about 167 and the 262 about 231.
            ring.Thud(0, 190 * board, .022f, .12f).Ping(0, 262 * board, .034f, .26f).Ping(0, 431 * board, .026f, .24f)
                .Ping(0, 702 * board * Near(random), .016f, .12f).Noise(random, 0, 600, 2200, .002f, .011f, .55f)
                .Noise(random, 0, 2500, 8000, .002f, .005f, .3f);
            // Drawn once and kept, because the toe's noise and ping must start together. Two calls
            // of Toe could put them up to .035 seconds apart.
            var toe = Toe(random);
            ring.Noise(random, toe, 500, 5000, .003f, .013f, .32f).Ping(toe, 285 * board, .026f, .08f);
        }),
        ("Metal", static (ring, random) =>
        {
            // Heel and toe share this factor of .92 to 1.08, so the toe's clang stays about 4%
            // above the heel's, as 322 is to 310.
            var plate = .92f + .16f * random.NextSingle();
            ring.Clang(0, 310 * plate, .06f, .22f).Noise(random, 0, 500, 2200, .002f, .012f, .6f)
                .Noise(random, 0, 2500, 10000, .0018f, .006f, .4f);
            var toe = Toe(random);
            ring.Noise(random, toe, 600, 7000, .003f, .012f, .3f).Clang(toe, 322 * plate, .04f, .08f);
        }),
        ("Water", static (ring, random) =>
        {
            ring.Noise(random, 0, 450, 2300, .012f, .05f, .8f).Noise(random, .004f, 2500, 10000, .012f, .05f, .45f)
                .Noise(random, Toe(random), 500, 6000, .02f, .05f, .35f);
            // Twelve drops start at random between .02 and .24 seconds, inside the half second
            // that All gives a step.
            for (var i = 0; i < 12; i++)
                ring.Ping(.02f + .22f * random.NextSingle(), 350 + 900 * random.NextSingle(), .008f + .012f * random.NextSingle(),
                    .12f * random.NextSingle(), 1.4f);
        }),
        ("Gravel", static (ring, random) => Grains(Grains(ring.Noise(random, 0, 400, 1400, .003f, .03f, .7f)
            .Noise(random, Toe(random), 450, 1500, .008f, .03f, .3f), random, 0, .07f, 30, 1400, 9000, .36f),
            random, .08f, .1f, 20, 1500, 9000, .24f)),
        ("Snow", static (ring, random) => Grains(ring.Noise(random, 0, 280, 900, .012f, .04f, .8f)
            .Noise(random, Toe(random), 320, 1000, .012f, .035f, .35f), random, .005f, .17f, 38, 1000, 6500, .2f)),
    ];

    /// <summary>
    /// Length is the ring's size in seconds, and start times in a recipe count from the ring's
    /// beginning. A later start may need a greater Length: the last noise of Roll starts at .55 of
    /// its 1 second.
    /// </summary>
    static readonly (string Name, float Length, SoundKind Kind, Action<Ring, Random> Move)[] moves =
    [
        ("Jump", .4f, SoundKind.Thing, static (ring, random) => ring.Noise(random, 0, 400, 1500, .05f, .045f, .6f)
            .Noise(random, .004f, 300, 800, .006f, .02f, .5f)),
        ("Land", .5f, SoundKind.Thing, static (ring, random) => ring.Thud(0, 165, .03f, .22f).Noise(random, 0, 260, 950, .002f, .032f, 1)
            .Noise(random, .002f, 1500, 7000, .002f, .014f, .3f).Noise(random, .055f, 320, 1200, .003f, .028f, .6f)),
        ("Roll", 1, SoundKind.Thing, static (ring, random) => ring.Noise(random, 0, 500, 4000, .02f, .08f, .45f)
            .Noise(random, .22f, 260, 900, .006f, .045f, .8f).Noise(random, .26f, 450, 1500, .08f, .08f, .45f)
            .Noise(random, .52f, 280, 950, .006f, .04f, .6f).Noise(random, .55f, 500, 1800, .08f, .06f, .3f)),
        ("Swim", 1.1f, SoundKind.Thing, static (ring, random) => Splash(ring.Noise(random, 0, 350, 1100, .18f, .13f, .7f)
            .Noise(random, .2f, 900, 8000, .1f, .1f, .45f), random, .25f, 9)),
        ("Tread", 1, SoundKind.Thing, static (ring, random) => Splash(ring.Noise(random, 0, 300, 900, .25f, .12f, .7f), random, .3f, 5)),
        ("Splash", 1.6f, SoundKind.Thing, static (ring, random) => Splash(ring.Noise(random, 0, 300, 1500, .006f, .12f, 1)
            .Noise(random, .02f, 1200, 10000, .02f, .22f, .6f), random, .1f, 26)),
        ("Sip", .9f, SoundKind.Click, static (ring, random) => ring.Noise(random, 0, 900, 4500, .1f, .05f, .35f)
            .Noise(random, .33f, 350, 1500, .008f, .02f, .6f).Ping(.34f, 330, .03f, .16f, .6f)
            .Noise(random, .55f, 300, 1300, .008f, .022f, .6f).Ping(.56f, 300, .03f, .14f, .6f)),
        ("Bites", 1.8f, SoundKind.Click, static (ring, random) =>
        {
            // Bites start at 0, .65 and 1.3 seconds. The last ping comes .25 after its bite, at
            // 1.55, which leaves a quarter of a second of the 1.8 for it to fade.
            for (var bite = 0; bite < 3; bite++)
                ring.Noise(random, bite * .65f, 700, 5000, .004f, .02f, .5f)
                    .Noise(random, .08f + bite * .65f, 500, 3000, .03f, .04f, .3f)
                    .Ping(.25f + bite * .65f, 300 * Near(random), .025f, .14f, .7f);
        }),
        ("Swing", .4f, SoundKind.Thing, static (ring, random) => ring.Noise(random, 0, 350, 2600, .07f, .05f, 1)),
        ("Climb", .6f, SoundKind.Thing, static (ring, random) => ring.Noise(random, 0, 500, 5000, .03f, .05f, .5f)
            .Noise(random, .16f, 300, 1000, .004f, .03f, .8f).Noise(random, .3f, 500, 1800, .06f, .06f, .4f)),
        ("Hit", .4f, SoundKind.Thing, static (ring, random) => ring.Thud(0, 170, .03f, .25f).Noise(random, 0, 280, 1100, .002f, .03f, 1)
            .Noise(random, 0, 1500, 7000, .0018f, .01f, .4f)),
    ];

    /// <summary>
    /// Each read builds a new list with new Sound objects, so a caller that needs the same objects
    /// again must keep the result. A new row in either table appears here by itself.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        .. grounds.SelectMany(static ground => TakesOf($"Body/Step_{ground.Name}", StepTakes, .5f, SoundKind.Step, ground.Step)),
        .. moves.SelectMany(static move => TakesOf($"Body/{move.Name}", Takes, move.Length, move.Kind, move.Move)),
    ];

    /// <summary>
    /// The take number goes into the name alone and never reaches the recipe. Variety therefore has
    /// to come from the draws that the recipe makes.
    /// </summary>
    static IEnumerable<Sound> TakesOf(string name, int takes, float length, SoundKind kind, Action<Ring, Random> make) =>
        Enumerable.Range(0, takes).Select(take => new Sound($"{name}_{take}", kind, random =>
        {
            var ring = new Ring(length);
            // A recipe is an Action, so whatever its chain returns is dropped. It must work on
            // this very ring, since a ring it made itself would be lost.
            make(ring, random);
            return ring;
        }));

    /// <summary>
    /// Adds drops that start within half a second after from, so the ring must be longer than from
    /// + .5. Swim passes .25, and its drops start before .75 of 1.1 seconds.
    /// </summary>
    static Ring Splash(Ring ring, Random random, float from, int drops)
    {
        for (var i = 0; i < drops; i++)
            ring.Ping(from + .5f * random.NextSingle(), 380 + 800 * random.NextSingle(), .012f + .014f * random.NextSingle(), .08f, 1.5f);
        return ring;
    }

    /// <summary>Adds short noises of loose grains below a sole, or of things that stick to it.</summary>
    static Ring Grains(Ring ring, Random random, float from, float during, int count, float lowest, float highest, float level)
    {
        for (var i = 0; i < count; i++)
        {
            // This is the lower edge of the grain's band, and the upper edge is 1.4 times as high.
            // Dividing highest by 1.4 keeps the upper edge within it: for 8000 the lower edge
            // stays below about 5714. It needs highest to be at least 1.4 times lowest.
            var pitch = float.Lerp(lowest, highest / 1.4f, random.NextSingle());
            // Start, fade and level are drawn for each grain, with levels from 30% to 100% of the
            // given one, so the grains don't merge into one even hiss.
            ring.Noise(random, from + during * random.NextSingle(), pitch, pitch * 1.4f, .0016f, .002f + .004f * random.NextSingle(),
                level * (.3f + .7f * random.NextSingle()));
        }
        return ring;
    }

    /// <summary>Returns the seconds after the heel at which the toe lands.</summary>
    static float Toe(Random random) => .06f + .035f * random.NextSingle();

    /// <summary>
    /// A factor within 5% of 1, which turns 185 into 176 to 194. Each call draws anew, so parts
    /// that must stay in tune have to share one result.
    /// </summary>
    static float Near(Random random) => .95f + .1f * random.NextSingle();
}
