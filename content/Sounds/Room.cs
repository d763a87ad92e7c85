namespace Soundscape;

/// <summary>Makes the echo of a place from eight delay lines of different lengths that feed each other.</summary>
static class Room
{
    static readonly int[] ways = [1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797];

    /// <summary>Returns the echo for each sample. The first half of the lines is heard at the left, the others at the right.</summary>
    internal static Func<float, (float Left, float Right)> Make(float seconds, float dullness = 0.35f)
    {
        var lines = ways.Select(static length => new float[length]).ToArray();
        var fades = ways.Select(length => MathF.Pow(10, -3f * length / (seconds * Ring.Rate))).ToArray();
        var heard = new float[ways.Length];
        var dull = new float[ways.Length];
        var at = 0;
        return sample =>
        {
            var sum = 0f;
            for (var i = 0; i < ways.Length; i++)
            {
                // Adds a tiny value, because processors are slow with extremely small numbers.
                dull[i] += (lines[i][at % ways[i]] - dull[i]) * (1 - dullness) + 1e-20f;
                sum += heard[i] = dull[i];
            }
            for (var i = 0; i < ways.Length; i++)
                lines[i][at % ways[i]] = sample + fades[i] * (heard[i] - sum / 4);
            at++;
            return (heard[0] + heard[1] + heard[2] + heard[3], heard[4] + heard[5] + heard[6] + heard[7]);
        };
    }
}
