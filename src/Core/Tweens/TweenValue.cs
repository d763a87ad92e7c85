using System.Numerics;

namespace Core;

/// <summary>The value that a tween changes: up to four numbers, which can be read as different types.</summary>
public sealed class TweenValue
{
    public Vector4 Vec4;

    /// <summary>Whether this is a rotation, which is interpolated on the shortest way.</summary>
    public bool IsQuat { get; private set; }

    public float Value
    {
        get => Vec4.X;
        set => Vec4.X = value;
    }

    public Vector2 Vec2
    {
        get => new(Vec4.X, Vec4.Y);
        set => Vec4 = new Vector4(value, 0, 0);
    }

    public Vector3 Vec3
    {
        get => new(Vec4.X, Vec4.Y, Vec4.Z);
        set => Vec4 = new Vector4(value, 0);
    }

    public Quaternion Quat
    {
        get => new(Vec4.X, Vec4.Y, Vec4.Z, Vec4.W);
        set
        {
            Vec4 = new Vector4(value.X, value.Y, value.Z, value.W);
            IsQuat = true;
        }
    }

    public Color Color
    {
        get => new(Vec4.X, Vec4.Y, Vec4.Z, Vec4.W);
        set => Vec4 = new Vector4(value.R, value.G, value.B, value.A);
    }

    public float this[int index]
    {
        get => Vec4[index];
        set => Vec4[index] = value;
    }

    /// <summary>Returns a value with the same numbers. It doesn't count as a rotation, even if the original does.</summary>
    public static TweenValue Create(TweenValue clone) => new() { Vec4 = clone.Vec4 };

    public void SetZero() => Vec4 = default;

    internal void Reset()
    {
        Vec4 = default;
        IsQuat = false;
    }
}
