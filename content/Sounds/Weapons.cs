namespace Soundscape;

/// What fights sound like: each shot is a crack, a body and the street that answers.
static class Weapons
{
    internal static IEnumerable<Sound> All =>
    [
        .. Takes("Pistol", static random => Shot(random, crack: .9f, body: 175, push: .35f, street: .8f)),
        .. Takes("SubmachineGun", static random => Shot(random, crack: .8f, body: 205, push: .25f, street: .45f)),
        .. Takes("Rifle", static random => Shot(random, crack: 1.2f, body: 150, push: .45f, street: .8f)),
        .. Takes("Shotgun", static random => Shot(random, crack: .8f, body: 105, push: .95f, street: 1.2f)),
        .. Takes("LongRifle", static random => Shot(random, crack: 1.4f, body: 120, push: .7f, street: 1.7f)),
        .. Takes("Quiet", static random => new Ring(.35f).Thud(0, 235, .02f, .5f).Noise(random, 0, 300, 1300, .003f, .018f, 1).Noise(random, .04f, 500, 1700, .002f, .006f, .4f), -27),
        .. Takes("HitMetal", static random => new Ring(.6f).Noise(random, 0, 500, 2400, .0018f, .008f, .8f)
            .Ping(0, 840 + 200 * random.NextSingle(), .06f, .3f).Ping(0, 1790 + 300 * random.NextSingle(), .03f, .14f), -24),
        .. Takes("HitStone", static random => new Ring(.4f).Thud(0, 240, .012f, .3f).Noise(random, 0, 420, 2100, .002f, .014f, 1)
            .Noise(random, .05f, 700, 2400, .004f, .03f, .25f), -25),
        .. Takes("HitWood", static random => new Ring(.4f).Thud(0, 250, .02f, .4f).Ping(0, 431, .024f, .25f).Noise(random, 0, 500, 1900, .002f, .01f, .8f), -25),
        .. Takes("HitBody", static random => new Ring(.35f).Thud(0, 235, .02f, .5f).Noise(random, 0, 260, 1100, .003f, .022f, .9f), -26),
        .. Takes("PassesBy", static random => new Ring(.4f).Noise(random, 0, 900, 2600, .012f, .03f, 1).Noise(random, .02f, 400, 1400, .02f, .05f, .7f), -26),
        new("Weapon/Reload", SoundKind.Thing, static random => new Ring(1.1f).Noise(random, .05f, 600, 2000, .002f, .008f, .7f).Ping(.05f, 520, .02f, .2f)
            .Thud(.62f, 240, .02f, .3f).Noise(random, .62f, 500, 1900, .002f, .012f, .9f).Noise(random, .9f, 700, 2300, .002f, .01f, .8f).Ping(.9f, 640, .02f, .2f)),
        new("Weapon/Take", SoundKind.Click, static random => new Ring(.4f).Noise(random, 0, 400, 1500, .03f, .03f, .5f).Noise(random, .1f, 700, 2200, .002f, .008f, .7f)),
        new("Weapon/Empty", SoundKind.Click, static random => new Ring(.2f).Noise(random, 0, 800, 2300, .0018f, .006f, 1).Ping(0, 940, .01f, .3f)),
        new("Weapon/Swing", SoundKind.Air, static random => new Ring(.5f).Noise(random, 0, 300, 1300, .09f, .06f, 1)),
        new("Weapon/Boom", new SoundKind(-17), static random => Shot(random, crack: .5f, body: 78, push: 1.6f, street: 2.2f)),
        new("Weapon/Hit", SoundKind.Click, static _ => Bar(new Ring(.2f), 0, 880)),
        new("Weapon/HitHead", SoundKind.Click, static _ => Bar(new Ring(.2f), 0, 1174.66f)),
        new("Weapon/Beaten", SoundKind.Reward, static _ => Bar(Bar(new Ring(.6f), 0, 880, 2), .11f, 587.33f, 3)),
    ];

    static IEnumerable<Sound> Takes(string name, Func<Random, Ring> make, float loudness = -20) =>
        Enumerable.Range(0, 4).Select(take => new Sound($"Weapon/{name}_{take}", new SoundKind(loudness) { AboveHiss = 0 }, make));

    static Ring Shot(Random random, float crack, float body, float push, float street)
    {
        var shot = new Ring(1.8f).Thud(0, body, .035f, push).Noise(random, 0, 420, 3000, .0016f, .011f, 1.3f * crack)
            .Noise(random, 0, 240, 900, .003f, .05f, .5f + .5f * push).Change(static sample => MathF.Tanh(4 * sample) / 4);
        var at = .05f;
        for (var house = 0; house < 7; house++, at += .03f + .09f * random.NextSingle())
            shot.Noise(random, at, 260, 1500 - 130 * house, .008f, .05f + .015f * house, .34f * street * MathF.Exp(-house / 3f));
        return shot.Noise(random, .05f, 230, 900, .05f, .3f, .15f * street);
    }

    /// A soft wooden tone.
    /// Struck twice, a swing apart: so it begins softly.
    static Ring Bar(Ring ring, float at, float pitch, float longer = 1) =>
        ring.Ping(at, pitch, .022f * longer, .2f).Ping(at + 1 / pitch, pitch, .022f * longer, .3f)
            .Ping(at + 1 / pitch, pitch * 3.93f, .007f * longer, .04f);
}
