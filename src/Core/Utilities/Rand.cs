/*
 * Draws its numbers from one shared Random, so the same seed and the same order of calls give the
 * same results. The vector and color methods build on RangeFloat, with one draw per component. An
 * additional call therefore shifts the results of later ones.
 */
using System.Numerics;

namespace Core;

/// <summary>Random numbers for the framework. Main thread only.</summary>
public static class Rand
{
    static int seed;
    static Random random = null!;

    static Rand() => SetSeed((int)DateTime.UtcNow.Ticks);

    public static void SetSeed(int seed)
    {
        Rand.seed = seed;
        random = new Random(seed);
    }

    /// <summary>
    /// Returns the seed that was set, not the current position. Setting it again restarts the
    /// sequence from its beginning.
    /// </summary>
    public static int GetSeed() => seed;

    public static int EvaluateInt() => random.Next();

    /// <summary>Returns a number from 0 to max - 1.</summary>
    public static int EvaluateInt(int max) => random.Next(max);

    public static float EvaluateFloat(float max = 1) => (float)random.NextDouble() * max;

    public static double EvaluateDouble(double max = 1) => random.NextDouble() * max;

    public static Vector2 EvaluateVec2(float max) => RangeVec2(0, max);

    public static Vector3 EvaluateVec3(float max) => RangeVec3(0, max);

    public static Vector4 EvaluateVec4(float max) => RangeVec4(0, max);

    public static Color EvaluateColor(float max = 1, bool randomAlpha = false)
    {
        // Alpha is drawn even if it is then replaced by 1, so both settings advance the sequence
        // by four draws.
        var color = RangeColor(0, max);
        return randomAlpha ? color : color.WithAlpha(1);
    }

    /// <summary>Returns a number from min to max - 1.</summary>
    public static int RangeInt(int min, int max) => random.Next(min, max);

    /// <summary>
    /// Scales a draw between 0 and 1 to the range: with min 2 and max 5, a draw of 0.5 gives 3.5.
    /// Equal limits return min but still use up a draw.
    /// </summary>
    public static float RangeFloat(float min, float max) => (max - min) * (float)random.NextDouble() + min;

    public static double RangeDouble(double min, double max) => (max - min) * random.NextDouble() + min;

    public static Vector2 RangeVec2(float min, float max) => RangeVec2(new Vector2(min), new Vector2(max));

    public static Vector2 RangeVec2(Vector2 min, Vector2 max) => new(RangeFloat(min.X, max.X), RangeFloat(min.Y, max.Y));

    public static Vector3 RangeVec3(float min, float max) => RangeVec3(new Vector3(min), new Vector3(max));

    public static Vector3 RangeVec3(Vector3 min, Vector3 max) =>
        new(RangeVec2(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y)), RangeFloat(min.Z, max.Z));

    public static Vector4 RangeVec4(float min, float max) => RangeVec4(new Vector4(min), new Vector4(max));

    public static Vector4 RangeVec4(Vector4 min, Vector4 max) =>
        new(RangeVec3(new Vector3(min.X, min.Y, min.Z), new Vector3(max.X, max.Y, max.Z)), RangeFloat(min.W, max.W));

    /// <summary>
    /// Clamps both limits first: min 0.5 and max 3 give channels from 0.5 to 1. The overload that
    /// takes colors uses its limits unchanged.
    /// </summary>
    public static Color RangeColor(float min, float max)
    {
        (min, max) = (Math.Clamp(min, 0, 1), Math.Clamp(max, 0, 1));
        return RangeColor(new Color(min, min, min, min), new Color(max, max, max, max));
    }

    public static Color RangeColor(Color min, Color max) =>
        new(RangeFloat(min.R, max.R), RangeFloat(min.G, max.G), RangeFloat(min.B, max.B), RangeFloat(min.A, max.A));

    /// <summary>Returns a normally distributed number. <paramref name="variance"/> is actually the standard deviation.</summary>
    public static float Gaussian(float mean, float variance) =>
        MathF.Sqrt(-2 * MathF.Log(1 - EvaluateFloat())) * MathF.Sin((1 - EvaluateFloat()) * MathF.Tau) * variance + mean;
}
