/*
 * Holds three integers as an immutable value and calculates with them component by component.
 * Operations return new values, and record equality compares all three numbers. Floor, Ceil and
 * Round lead from a float vector to integers, and ToVector3 leads back, where integers beyond 2^24
 * may lose precision.
 */
using System.Numerics;

namespace Core;

public readonly record struct Vec3Int(int x, int y, int z)
{
    public static readonly Vec3Int Zero = default;
    public static readonly Vec3Int One = new(1, 1, 1);
    public static readonly Vec3Int Up = new(0, 1, 0);
    public static readonly Vec3Int Down = new(0, -1, 0);
    public static readonly Vec3Int Right = new(1, 0, 0);
    public static readonly Vec3Int Left = new(-1, 0, 0);
    public static readonly Vec3Int Forward = new(0, 0, 1);
    public static readonly Vec3Int Back = new(0, 0, -1);

    public static Vec3Int operator +(Vec3Int a, Vec3Int b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vec3Int operator -(Vec3Int a, Vec3Int b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    /// <summary>
    /// Subtracting from zero leaves int.MinValue unchanged where arithmetic is unchecked, the C#
    /// default. Division by -1 relies on this.
    /// </summary>
    public static Vec3Int operator -(Vec3Int a) => Zero - a;

    public static Vec3Int operator *(Vec3Int a, int factor) => new(a.x * factor, a.y * factor, a.z * factor);

    /// <summary>Division by 0 gives zero, and division by -1 can't overflow.</summary>
    public static Vec3Int operator /(Vec3Int a, int divisor) => divisor switch
    {
        0 => Zero,
        -1 => -a,
        _ => new(a.x / divisor, a.y / divisor, a.z / divisor),
    };

    /// <summary>
    /// Throws an OverflowException if a component is int.MinValue, which has no positive
    /// counterpart.
    /// </summary>
    public static Vec3Int Abs(Vec3Int v) => new(Math.Abs(v.x), Math.Abs(v.y), Math.Abs(v.z));

    public static Vec3Int Min(Vec3Int a, Vec3Int b) => new(Math.Min(a.x, b.x), Math.Min(a.y, b.y), Math.Min(a.z, b.z));

    public static Vec3Int Max(Vec3Int a, Vec3Int b) => new(Math.Max(a.x, b.x), Math.Max(a.y, b.y), Math.Max(a.z, b.z));

    /// <summary>
    /// The cast alone would round towards zero: -0.5 has to become -1, not 0.
    /// </summary>
    public static Vec3Int Floor(Vector3 v) => new((int)MathF.Floor(v.X), (int)MathF.Floor(v.Y), (int)MathF.Floor(v.Z));

    public static Vec3Int Ceil(Vector3 v) => new((int)MathF.Ceiling(v.X), (int)MathF.Ceiling(v.Y), (int)MathF.Ceiling(v.Z));

    /// <summary>Rounds each component to the nearest integer; halves are rounded to the even one.</summary>
    public static Vec3Int Round(Vector3 v) => new((int)MathF.Round(v.X), (int)MathF.Round(v.Y), (int)MathF.Round(v.Z));

    public Vector3 ToVector3() => new(x, y, z);

    public override string ToString() => $"({x}, {y}, {z})";
}
