/*
 * Scales components by 127 and divides by it again, which loses at most about 0.004.
 */
namespace Engine.Drawing;

/// <summary>A unit vector in three signed bytes.</summary>
public readonly record struct PackedNormal(sbyte X, sbyte Y, sbyte Z, sbyte Unused = 0)
{
    public static implicit operator PackedNormal(Vector3 v) => new(Pack(v.X), Pack(v.Y), Pack(v.Z));

    public static implicit operator Vector3(PackedNormal n) => new Vector3(n.X, n.Y, n.Z) / 127;

    /// <summary>
    /// 0.5 gives 63.5, rounded to 64, and reads back as 0.504.
    /// </summary>
    static sbyte Pack(float value) => (sbyte)MathF.Round(Math.Clamp(value, -1, 1) * 127);
}
