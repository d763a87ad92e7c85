namespace CitySim.Gameplay;

/// <summary>Measures the frame rate, including its average and its lowest values. Allocates nothing.</summary>
public sealed class FrameRateCounter
{
    /// <summary>Seconds over which the frame rate is averaged for each sample.</summary>
    const double UpdateInterval = 0.05;
    /// <summary>Resolution in frames per second with which samples are stored.</summary>
    const float Step = 0.1f;

    readonly int[] samples = new int[10_000];
    double time, sampleTime;
    int frames, sampleFrames, count;

    public float Current { get; private set; }

    public float Minimum { get; private set; }

    public float Maximum { get; private set; }

    public float Average => time > 0 ? (float)(frames / time) : 0;

    /// <summary>Frames per second in the slowest one per cent of all samples; 0 before the first sample.</summary>
    public float OnePercentLow => MeanOfSlowest((int)Math.Round(count * 0.01));

    /// <summary>Frames per second in the slowest one per mille of all samples; 0 before the first sample.</summary>
    public float OnePerMilleLow => MeanOfSlowest((int)Math.Round(count * 0.001));

    public void Reset()
    {
        Array.Clear(samples);
        (time, sampleTime, frames, sampleFrames, count) = (0, 0, 0, 0, 0);
        (Current, Minimum, Maximum) = (0, 0, 0);
    }

    /// <summary>Adds a frame with its length in seconds.</summary>
    public void Tick(double seconds)
    {
        (frames, sampleFrames) = (frames + 1, sampleFrames + 1);
        (time, sampleTime) = (time + seconds, sampleTime + seconds);
        if (sampleTime <= UpdateInterval)
            return;
        Current = (float)(sampleFrames / sampleTime);
        (Minimum, Maximum) = count == 0 ? (Current, Current) : (MathF.Min(Minimum, Current), MathF.Max(Maximum, Current));
        samples[Math.Clamp((int)MathF.Round(Current / Step), 0, samples.Length - 1)]++;
        (count, sampleFrames, sampleTime) = (count + 1, 0, 0);
    }

    float MeanOfSlowest(int wanted)
    {
        var (found, sum) = (0, 0f);
        for (var i = 0; i < samples.Length && (found == 0 || found < wanted); i++)
            (found, sum) = (found + samples[i], sum + samples[i] * i * Step);
        return found == 0 ? 0 : sum / found;
    }
}
