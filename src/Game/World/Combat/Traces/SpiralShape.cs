using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>A spiral around a projectile's path, which widens after the launch.</summary>
public sealed class SpiralShape
{
    /// <summary>Radius of the spiral in metres.</summary>
    public float radius = 0.6f;

    /// <summary>Distance in metres that the projectile travels during one turn.</summary>
    public float spiralClearance = 5;

    /// <summary>Seconds until the full radius is reached.</summary>
    public float fadeDuration = 0.5f;

    /// <summary>Angle in degrees at the launch; 0 is above the path.</summary>
    public float originAngle;

    /// <summary>Returns the offset from the path after this distance in metres and time in seconds.</summary>
    internal Vector3 Offset(Vector3 heading, float travelled, float duration)
    {
        var side = Vector3.Cross(Vector3.UnitY, heading);
        side = side.LengthSquared() > 1e-6f ? Vector3.Normalize(side) : Vector3.UnitX;
        var angle = (originAngle + travelled / spiralClearance * 360) * Angles.ToRadians;
        var wide = radius * (duration < fadeDuration ? duration / fadeDuration : 1);
        return Vector3.Transform(Vector3.Cross(heading, side), Quaternion.CreateFromAxisAngle(heading, angle)) * wide;
    }
}
