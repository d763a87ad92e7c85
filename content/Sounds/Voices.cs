namespace Soundscape;

/// People without words: how they sound when they talk, strain themselves and are hurt.
static class Voices
{
    /// Three tones of the mouth for each vowel.
    static readonly float[][] vowels =
        [[730, 1090, 2440], [530, 1840, 2480], [390, 1990, 2550], [570, 840, 2410], [440, 1020, 2240], [660, 1720, 2410]];

    static readonly (string Name, float Pitch, float Mouth)[] speakers = [("Man", 118, 1), ("Woman", 205, 1.16f)];

    internal static IEnumerable<Sound> All => speakers.SelectMany(static speaker => Enumerable.Range(0, 3).SelectMany(take => new[]
    {
        new Sound($"Voice/{speaker.Name}_Line_{take}", SoundKind.Voice, random => Talk(random, speaker.Pitch, speaker.Mouth, 5 + take)),
        new Sound($"Voice/{speaker.Name}_Effort_{take}", SoundKind.Voice,
            random => Call(random, speaker.Pitch * 1.25f, speaker.Mouth, .2f, 3)),
        new Sound($"Voice/{speaker.Name}_Hurt_{take}", SoundKind.Voice,
            random => Call(random, speaker.Pitch * 1.5f, speaker.Mouth, .34f, 0)),
        new Sound($"Voice/{speaker.Name}_Scream_{take}", SoundKind.Voice,
            random => Call(random, speaker.Pitch * 2.2f, speaker.Mouth, .8f, 0)),
        new Sound($"Voice/{speaker.Name}_Cough_{take}", SoundKind.Voice, random => new Ring(.7f)
            .Noise(random, 0, 450 * speaker.Mouth, 1500, .006f, .05f, 1).Noise(random, .28f, 420 * speaker.Mouth, 1300, .006f, .06f, .8f)
            .Mix(Call(random, speaker.Pitch, speaker.Mouth, .09f, 4), .5f)),
    }));

    /// Syllables of a line that sinks to its end; every third one is stressed.
    internal static Ring Talk(Random random, float pitch, float mouth, int syllables)
    {
        var ring = new Ring(syllables * .21f + .3f);
        var at = 0f;
        for (var i = 0; i < syllables; i++)
        {
            var length = .11f + .1f * random.NextSingle();
            var stress = i % 3 == 0 ? 1 : .6f;
            Say(ring, random, at, length, pitch * (1.08f - .2f * i / syllables) * (i % 3 == 0 ? 1.1f : 1),
                1, mouth, vowels[random.Next(vowels.Length)], stress);
            at += length;
        }
        return ring;
    }

    static Ring Call(Random random, float pitch, float mouth, float length, int vowel)
    {
        var ring = new Ring(length + .15f);
        Say(ring, random, 0, length, pitch * (.95f + .1f * random.NextSingle()), .8f, mouth, vowels[vowel], 1);
        return ring;
    }

    /// Pulses of the throat through the tones of a mouth, and some breath.
    static void Say(Ring ring, Random random, float at, float length, float pitch, float glide, float mouth, float[] vowel, float level)
    {
        var tones = vowel.Select((tone, i) => (Filter: Filter.Peak(tone * mouth, 5 + 2 * i), Level: i == 0 ? 1 : i == 1 ? .55f : .16f))
            .ToArray();
        var soft = Filter.Low(900);
        var phase = 0f;
        ring.Add(at, length + .03f, time =>
        {
            phase += pitch * (1 + (glide - 1) * time / length + .01f * MathF.Sin(time * 34)) / Ring.Rate;
            phase -= MathF.Floor(phase);
            var throat = soft(phase < .4f ? MathF.Sin(phase / .4f * MathF.PI) - .64f : -.1f + .05f * (random.NextSingle() - .5f));
            var sum = 0f;
            foreach (var tone in tones)
                sum += tone.Filter(throat) * tone.Level;
            return sum * level * MathF.Min(MathF.Min(time / .025f, 1), Math.Clamp((length + .03f - time) / .045f, 0, 1));
        });
    }
}
