namespace Soundscape;

/// <summary>
/// Synthesises a voice: a throat that hums and a mouth that forms vowels. All values change gradually, so sounds run into each other.
/// </summary>
sealed class Mouth(Random random, float size)
{
    /// <summary>
    /// The state of the mouth for some seconds: its resonances, the levels of voice and breath, the pitch as a share of the speaker's usual
    /// one, and how much weaker every second pulse of the throat is, which makes the voice hoarse.
    /// </summary>
    internal readonly record struct Shape(float Seconds, float[] Tones, float Voice, float Breath, float Pitch = 1,
        float Rough = 0);

    /// <summary>Samples between two updates of the resonances.</summary>
    const int Look = 24;

    /// <summary>Share of a cycle in which the throat opens.</summary>
    const float Opens = 0.42f;

    /// <summary>Share of a cycle in which the throat closes.</summary>
    const float Shuts = 0.17f;

    /// <summary>Width in hertz and level of each resonance.</summary>
    static readonly (float Width, float Level)[] kinds = [(80, 1), (110, 0.5f), (170, 0.35f)];

    readonly float[] tones = [500, 1500, 2450];
    readonly (float Turn, float Decay, float Level, float Last, float Before)[] echoes = new (float, float, float, float, float)[3];
    readonly Func<float, float> throat = Filter.Low(2600), air = Filter.Chain(Filter.Band(1700, 7500), Filter.Low(8500));
    float phase, height = 1, voice, breath, shimmer = 1;
    int count;
    bool isWeak;

    internal static Ring Say(Random random, float pitch, float size, IReadOnlyList<Shape> shapes)
    {
        var mouth = new Mouth(random, size);
        var ends = new float[shapes.Count];
        var length = 0f;
        for (var i = 0; i < ends.Length; i++)
            ends[i] = length += shapes[i].Seconds;
        var at = 0;
        return new Ring(length + 0.08f).Add(0, length + 0.08f, time =>
        {
            while (at < ends.Length && time >= ends[at])
                at++;
            return mouth.Next(pitch, at < ends.Length ? shapes[at] : shapes[^1] with { Voice = 0, Breath = 0 });
        });
    }

    float Next(float pitch, in Shape goal)
    {
        Near(ref height, goal.Pitch, 0.035f);
        Near(ref voice, goal.Voice, 0.009f);
        Near(ref breath, goal.Breath, 0.005f);
        if (count++ % Look == 0)
            Form(goal.Tones);
        phase += pitch * height * shimmer / Ring.Rate;
        if (phase >= 1)
        {
            phase--;
            isWeak = !isWeak;
            shimmer = 0.99f + 0.02f * random.NextSingle() + goal.Rough * 0.12f * (random.NextSingle() - 0.5f);
        }
        var push = phase < Opens ? MathF.Sin(MathF.PI * phase / Opens) / Opens
            : phase < Opens + Shuts ? -MathF.Sin(MathF.PI / 2 * (phase - Opens) / Shuts) / Shuts : 0;
        if (isWeak)
            push *= 1 - goal.Rough;
        var hiss = air(random.NextSingle() * 2 - 1);
        var source = throat(push) * voice + hiss * (breath + 0.04f * voice);
        var sum = hiss * breath;
        for (var i = 0; i < echoes.Length; i++)
        {
            ref var echo = ref echoes[i];
            var now = source * echo.Level + echo.Turn * echo.Last - echo.Decay * echo.Before;
            (echo.Before, echo.Last) = (echo.Last, now + 1e-20f);
            sum += now;
        }
        return sum;
    }

    void Form(float[] goal)
    {
        for (var i = 0; i < tones.Length; i++)
        {
            Near(ref tones[i], goal[i] * size, 0.022f / Look);
            var decay = MathF.Exp(-MathF.PI * kinds[i].Width / Ring.Rate);
            var turn = MathF.Tau * tones[i] / Ring.Rate;
            // Each resonance keeps its level, whatever its frequency.
            echoes[i] = echoes[i] with
            {
                Turn = 2 * decay * MathF.Cos(turn), Decay = decay * decay,
                Level = kinds[i].Level * (1 - decay) * MathF.Sqrt(1 - 2 * decay * MathF.Cos(2 * turn) + decay * decay) * (i == 1 ? -1 : 1),
            };
        }
    }

    static void Near(ref float value, float goal, float seconds) => value += (goal - value) / (seconds * Ring.Rate);
}
