/*
 * Smooths a stream of samples without storing them: each Add moves the average by a fixed fraction
 * of its distance to the new sample, and after Reset the next sample becomes the average again.
 */
namespace Veyra.Stage.Entities;

/// <summary>An exponential moving average over about <paramref name="n"/> samples, with their variance.</summary>
public struct ExponentialMovingAverage(int n)
{
    readonly double alpha = 2d / (n + 1);
    bool initialized;

    public double Value { get; private set; }

    public double Variance { get; private set; }

    public double StandardDeviation { get; private set; }

    public void Add(double newValue)
    {
        if (!initialized)
        {
            Value = newValue;
            initialized = true;
            return;
        }
        var delta = newValue - Value;
        Value += alpha * delta;
        // Needs the delta from before Value moved. With n = 3, alpha is 0.5, so the samples 0 and
        // 4 give the average 2 and the variance 0.5 * (0 + 0.5 * 16) = 4.
        Variance = (1 - alpha) * (Variance + alpha * delta * delta);
        StandardDeviation = Math.Sqrt(Variance);
    }

    public void Reset()
    {
        initialized = false;
        Value = Variance = StandardDeviation = 0;
    }
}
