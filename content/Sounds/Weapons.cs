/*
 * Synthesizes shots, impacts and blows by layering thuds, noises and clangs on a Ring, and lists
 * them in All. Takes turns one recipe into four numbered sounds, while entries such as Reload
 * stand alone. The guns and Boom share Shot and differ only in the numbers they pass, so a change
 * there alters them all. Tick adds a tone to a given ring and returns it, which lets Beaten nest
 * two calls for a second, lower tone.
 */
namespace Soundscape;

/// <summary>Makes the sounds of fights. Each shot consists of a crack, a low body and the echo of the street.</summary>
static class Weapons
{
    /// <summary>
    /// The bare numbers after a recipe are its loudness and, for HitBody, its AboveAir. Without
    /// them Takes uses -20 and 15.
    /// </summary>
    internal static IEnumerable<Sound> All =>
    [
        .. Takes("Pistol", static random => Shot(random, new(2200, 11000, .007f), crack: 1, body: 190, push: .4f, street: .7f)),
        .. Takes("SubmachineGun", static random => Shot(random, new(3000, 12000, .005f), crack: .9f, body: 225, push: .3f, street: .4f)),
        .. Takes("Rifle", static random => Shot(random, new(2600, 13000, .012f), crack: 1.3f, body: 165, push: .5f, street: .8f)),
        .. Takes("Shotgun", static random => Shot(random, new(1400, 8000, .016f), crack: .9f, body: 115, push: .9f, street: 1.1f)),
        .. Takes("LongRifle", static random => Shot(random, new(1800, 12000, .02f), crack: 1.5f, body: 130, push: .7f, street: 1.6f)),
        .. Takes("Quiet", static random => new Ring(.35f).Thud(0, 235, .02f, .5f).Noise(random, 0, 300, 1300, .003f, .018f, 1)
            .Noise(random, 0, 2500, 9000, .003f, .012f, .35f).Noise(random, .04f, 1500, 7000, .002f, .006f, .4f), -27),
        .. Takes("HitMetal", static random => new Ring(.8f).Noise(random, 0, 1200, 9000, .0016f, .006f, .9f)
            .Clang(0, 620 + 240 * random.NextSingle(), .05f + .05f * random.NextSingle(), .16f), -24),
        .. Takes("HitStone", static random => new Ring(.4f).Thud(0, 240, .012f, .3f).Noise(random, 0, 420, 2100, .002f, .014f, 1)
            .Noise(random, 0, 3000, 10000, .0016f, .008f, .5f).Noise(random, .05f, 1500, 7000, .004f, .03f, .25f), -25),
        .. Takes("HitWood", static random => new Ring(.4f).Thud(0, 250, .015f, .28f).Ping(0, 431, .018f, .18f)
            .Noise(random, 0, 500, 1900, .002f, .012f, 1.1f).Noise(random, 0, 2500, 8000, .0016f, .005f, .45f), -25),
        .. Takes("HitBody", static random => new Ring(.35f).Thud(0, 235, .02f, .5f).Noise(random, 0, 260, 1100, .003f, .022f, .9f)
            .Noise(random, 0, 2000, 6000, .002f, .006f, .15f), -26, 60),
        .. Takes("PassesBy", static random => new Ring(.4f).Noise(random, 0, 2500, 10000, .006f, .02f, 1)
            .Noise(random, .02f, 700, 3400, .02f, .05f, .7f), -26),
        new("Weapon/Reload", SoundKind.Thing, static random => new Ring(1.1f).Noise(random, 0, 900, 6000, .002f, .006f, .6f)
            .Clang(0, 930, .014f, .08f).Thud(.57f, 240, .02f, .3f).Noise(random, .57f, 700, 6000, .002f, .01f, .9f)
            .Noise(random, .85f, 900, 6000, .002f, .008f, .7f).Clang(.85f, 1140, .014f, .08f)),
        new("Weapon/Take", SoundKind.Click, static random => new Ring(.4f).Noise(random, 0, 400, 1500, .03f, .03f, .5f)
            .Noise(random, .1f, 900, 7000, .002f, .008f, .7f)),
        new("Weapon/Empty", SoundKind.Click, static random => new Ring(.2f).Noise(random, 0, 1000, 8000, .0018f, .005f, 1)
            .Clang(0, 940, .01f, .14f)),
        new("Weapon/Swing", SoundKind.Air, static random => new Ring(.5f).Noise(random, 0, 300, 1300, .09f, .06f, 1)),
        new("Weapon/Boom", new SoundKind(-17), static random => Shot(random, new(900, 8000, .05f), crack: .9f, body: 88, push: 1.5f,
            street: 2.2f)),
        new("Weapon/Hit", SoundKind.Click, static random => Tick(random, new Ring(.2f), 0, 880)),
        new("Weapon/HitHead", SoundKind.Click, static random => Tick(random, new Ring(.2f), 0, 1174.66f)),
        new("Weapon/Beaten", SoundKind.Reward, static random => Tick(random, Tick(random, new Ring(.6f), 0, 880, 2), .11f, 587.33f, 3)),
    ];

    /// <summary>The crack of a shot: its range of frequencies, and the seconds in which it fades.</summary>
    readonly record struct Crack(float From, float To, float Decay);

    /// <summary>
    /// The four takes share the function make, so they differ only through the Random it is given.
    /// A recipe that draws nothing from it would give four equal sounds.
    /// </summary>
    static IEnumerable<Sound> Takes(string name, Func<Random, Ring> make, float loudness = -20, float aboveAir = 15) =>
        Enumerable.Range(0, 4).Select(take =>
            new Sound($"Weapon/{name}_{take}", new SoundKind(loudness) { AboveAir = aboveAir }, make));

    static Ring Shot(Random random, Crack air, float crack, float body, float push, float street)
    {
        // The order matters: the first thud and the low noises pass through tanh(4 * sample) / 4,
        // which hardly changes quiet samples but holds loud ones to .25, so .05 becomes .049 and 1
        // becomes .25. The crack and the deeper second thud come afterwards and keep their full
        // peaks.
        var shot = new Ring(1.8f).Thud(0, body, .035f, push).Noise(random, 0, 420, 3000, .0016f, .011f, 1.1f * crack)
            .Noise(random, 0, 240, 900, .003f, .05f, .5f + .5f * push).Change(static sample => MathF.Tanh(4 * sample) / 4)
            .Noise(random, 0, air.From, air.To, .0016f, air.Decay, .75f * crack).Thud(.002f, 50 + body / 9, .06f, .1f + .12f * push);
        // Echoes from more distant houses are later and duller.
        var at = .05f;
        // Gaps are random, from .03 to .12 seconds. By the seventh house the upper limit has sunk
        // from 4200 to 1320 and the level to about .14 of the first. A tenth house would push the
        // upper limit below the lower one of 260.
        for (var house = 0; house < 7; house++, at += .03f + .09f * random.NextSingle())
            shot.Noise(random, at, 260, 4200 - 480 * house, .008f, .05f + .015f * house, .34f * street * MathF.Exp(-house / 3f));
        // One long, quiet noise fills the gaps between the echoes. It grows with street as they
        // do, so that number sets the strength of the whole tail.
        return shot.Noise(random, .05f, 230, 900, .05f, .3f, .15f * street);
    }

    /// <summary>Adds the short tone that confirms a hit.</summary>
    static Ring Tick(Random random, Ring ring, float at, float pitch, float longer = 1) =>
        Clicks.Knock(ring, random, at, pitch, .022f * longer, .3f);
}
