namespace Core;

public static class MathdUtility
{
    public static double Clamp(double value, double min, double max) => value < min ? min : value > max ? max : value;

    public static double Clamp01(double value) => Clamp(value, 0, 1);

    /// <summary>Returns the position of a value between two others, from 0 to 1.</summary>
    public static double InverseLerp(double a, double b, double value) => a == b ? 0 : Clamp01((value - a) / (b - a));

    public static double LerpUnclamped(double a, double b, double t) => a + (b - a) * t;
}
