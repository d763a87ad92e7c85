/*
 * Stores a box as two corners, which both count as inside. To enclose several things, start from
 * Empty and widen it through With, which returns a new box each time.
 */
namespace Engine.Drawing;

/// <summary>An axis-aligned box.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    /// <summary>
    /// Inverted, so that the first With replaces both corners: the smaller of MaxValue and 3 is 3.
    /// </summary>
    public static readonly Bounds Empty = new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => Max - Min;

    public bool IsEmpty => Min.X > Max.X;

    public static Bounds Around(Vector3 center, Vector3 size) => new(center - size / 2, center + size / 2);

    public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public Bounds With(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public bool Contains(Vector3 p) => p.X >= Min.X && p.Y >= Min.Y && p.Z >= Min.Z && p.X <= Max.X && p.Y <= Max.Y && p.Z <= Max.Z;

    public bool Touches(Bounds other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y && Min.Z <= other.Max.Z
        && Max.Z >= other.Min.Z;

    /// <summary>
    /// Returns the share of the line's length, from 0 to 1, at which it enters the box. Null if it misses the box or begins inside.
    /// </summary>
    public float? MeetsAt(Vector3 from, Vector3 to)
    {
        var way = to - from;
        // Shares at which the line crosses each pair of planes. From x = 0 to 10, a box from 2 to
        // 4 gives 0.2 and 0.4.
        var (a, b) = ((Min - from) / way, (Max - from) / way);
        var (first, last) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var (enters, leaves) = (MathF.Max(first.X, MathF.Max(first.Y, first.Z)), MathF.Min(last.X, MathF.Min(last.Y, last.Z)));
        // The line is inside between the last entry and the first exit. A start inside makes the
        // entry negative, hence null.
        return enters <= leaves && enters is >= 0 and <= 1 ? enters : null;
    }

    /// <summary>Returns the axis-aligned box around this box after a transformation.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        // The size of Empty overflows to negative infinity, which would spoil the corners below.
        if (IsEmpty)
            return this;
        var center = Vector3.Transform(Center, matrix);
        var half = Size / 2;
        // Absolute values add up each axis's farthest extent: a square with half side 1, turned by
        // 45°, reaches 0.707 + 0.707 = 1.414.
        var reach = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * half.X
            + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * half.Y
            + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * half.Z;
        return new Bounds(center - reach, center + reach);
    }
}
