using static Soundscape.Mouth;

namespace Soundscape;

/// <summary>Makes voices without words: people who talk, exert themselves or are hurt.</summary>
static class Voices
{
    /// <summary>Seed of the voice samples. All voices say the same, so that players can compare them.</summary>
    const int Sample = 5;

    /// <summary>The three resonances of the mouth for each vowel.</summary>
    static readonly float[][] vowels =
        [[730, 1090, 2440], [530, 1840, 2480], [390, 1990, 2550], [570, 840, 2410], [440, 1020, 2240], [660, 1720, 2410]];

    static readonly float[] open = vowels[0], dull = vowels[4], hum = [270, 1050, 2250];

    static readonly Speaker[] speakers = [new("Man", 112, 1), new("Woman", 198, 1.16f)];

    /// <summary>
    /// Ages and tones of the voices that players can choose, as factors of the usual pitch and mouth. The usual voice is of middle age and
    /// tone. The table AudioPlayerAi assigns all of them.
    /// </summary>
    static readonly Speaker[] ages = [new("_Young", 1.2f, 1.1f), new("", 1, 1), new("_Old", .88f, .96f, .3f)],
        tones = [new("_Deep", .91f, .98f), new("", 1, 1), new("_High", 1.13f, 1.04f)];

    /// <summary>The call of a police officer who wants somebody to stop: two shouts, the second one higher.</summary>
    static readonly Mouth.Shape[] halt =
    [
        new(.05f, vowels[0], .05f, .7f, 1), new(.3f, vowels[0], 1, .04f, 1.1f), new(.06f, vowels[0], .2f, .05f, .9f), new(.12f, hum, 0, 0),
        new(.05f, vowels[0], .05f, .7f, 1.1f), new(.42f, vowels[0], 1, .05f, 1.3f), new(.1f, vowels[3], .4f, .05f, 1),
    ];

    internal static IEnumerable<Sound> All =>
    [
        .. speakers.SelectMany(static who => Enumerable.Range(0, 4).SelectMany(take => Takes(who, take))),
        .. Chosen.Where(static who => !speakers.Contains(who)).SelectMany(static who =>
            (Sound[])[Cough(who, 0), .. Cries(who, 0), .. Cries(who, 1)]),
        .. Chosen.Select(static who => new Sound($"Voice/{who.Name}_Sample", SoundKind.Voice,
            _ => Talk(new Random(Sample), who.Pitch, who.Mouth, 8, who.Rough))),
        .. Enumerable.Range(0, 3).Select(static take =>
            new Sound($"Voice/Halt_{take}", SoundKind.Voice, random => Call(random, speakers[take % 2], 1.7f, halt))),
    ];

    /// <summary>All voices that players can choose, including the usual ones.</summary>
    static IEnumerable<Speaker> Chosen =>
        from who in speakers
        from age in ages
        from tone in tones
        select new Speaker(who.Name + age.Name + tone.Name, who.Pitch * age.Pitch * tone.Pitch, who.Mouth * age.Mouth * tone.Mouth,
            age.Rough);

    static IEnumerable<Sound> Takes(Speaker who, int take) =>
    [
        Cough(who, take), .. Cries(who, take),
        new Sound($"Voice/{who.Name}_Line_{take}", SoundKind.Voice, random => Talk(random, who.Pitch, who.Mouth, 6 + 2 * take)),
        new Sound($"Voice/{who.Name}_Phone_{take}", SoundKind.Voice,
            random => OnThePhone(Talk(random, who.Pitch, who.Mouth, 7 + 2 * take))),
        new Sound($"Voice/{who.Name}_Scream_{take}", SoundKind.Voice, random => Call(random, who, 2.1f,
            new(.06f, dull, .5f, .3f, .8f), new(.5f, open, 1, .35f, 1.25f, .6f), new(.3f, open, .7f, .3f, 1, .7f))),
    ];

    static IEnumerable<Sound> Cries(Speaker who, int take) =>
    [
        new Sound($"Voice/{who.Name}_Effort_{take}", SoundKind.Voice, random => Call(random, who, 1.15f,
            new(.03f, dull, .2f, .3f), new(.11f, dull, .9f, .12f, 1.2f), new(.07f, hum, .4f, .2f, .9f))),
        new Sound($"Voice/{who.Name}_Hurt_{take}", SoundKind.Voice, random => Call(random, who, 1.3f,
            new(.025f, dull, .3f, .3f), new(.12f, open, 1, .06f, 1.35f), new(.2f, dull, .45f, .1f, .85f))),
    ];

    static Sound Cough(Speaker who, int take) => new($"Voice/{who.Name}_Cough_{take}", SoundKind.Voice, random => Call(random, who, 1,
        new(.05f, dull, .5f, .22f), new(.09f, dull, .1f, .12f), new(.12f, dull, 0, 0), new(.05f, open, .5f, .2f),
        new(.1f, dull, .08f, .1f)));

    /// <summary>Makes a spoken line whose pitch falls towards the end. Every third syllable is stressed.</summary>
    internal static Ring Talk(Random random, float pitch, float mouth, int syllables, float rough = 0)
    {
        var line = new List<Shape>();
        for (var i = 0; i < syllables; i++)
        {
            var isStressed = i % 3 == 0;
            var height = 1.12f - .3f * i / syllables + (isStressed ? .22f : 0) + .12f * (random.NextSingle() - .5f);
            var vowel = vowels[random.Next(vowels.Length)];
            // The consonant between two vowels: opening lips, a hiss, a hum, or none.
            var start = random.NextSingle();
            if (start < .38f)
                line.AddRange([new(.05f, vowel, 0, 0, height), new(.016f, vowel, .1f, 1.1f, height)]);
            else if (start < .55f)
                line.Add(new(.07f, vowel, .05f, .5f, height));
            else if (start < .85f)
                line.Add(new(.055f, hum, .3f, 0, height));
            line.Add(new((.07f + .06f * random.NextSingle()) * (isStressed ? 1.3f : 1) * (i == syllables - 1 ? 1.5f : 1), vowel,
                isStressed ? 1 : .62f, .01f, height * (i == syllables - 1 ? .8f : .94f)));
        }
        return Say(random, pitch, mouth, [.. line.Select(shape => shape with { Rough = rough })]);
    }

    /// <summary>Limits a voice to the frequencies of a telephone.</summary>
    static Ring OnThePhone(Ring voice) =>
        voice.Change(Filter.Chain(Filter.High(420), Filter.High(420), Filter.Boost(1400, 5), Filter.Low(2800), Filter.Low(2800)));

    static Ring Call(Random random, Speaker who, float height, params Shape[] shapes) =>
        Say(random, who.Pitch * height * (.94f + .12f * random.NextSingle()), who.Mouth,
            [.. shapes.Select(shape => shape with
            {
                Seconds = shape.Seconds * (.7f + .6f * random.NextSingle()), Pitch = shape.Pitch * (.9f + .2f * random.NextSingle()),
                Tones = random.Next(3) == 0 ? vowels[random.Next(vowels.Length)] : shape.Tones,
                Rough = Math.Max(shape.Rough, who.Rough),
            })]);

    /// <summary>The usual pitch in hertz, the size of the mouth as a factor of its resonances, and the hoarseness from 0 to 1.</summary>
    readonly record struct Speaker(string Name, float Pitch, float Mouth, float Rough = 0);
}
