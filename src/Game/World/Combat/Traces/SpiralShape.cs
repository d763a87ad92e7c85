using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>A spiral round the line of a flight. It widens from the launch on.</summary>
public sealed class SpiralShape
{
    /// <summary>Metres from the line, metres of travel for each turn, seconds until it is that wide, and degrees at the launch.</summary>
    public float radius = 0.6f, spiralClearance = 5, fadeDuration = 0.5f, originAngle;

    /// <summary>How far it is from the line after so many metres and seconds. At 0 degrees it is above the line.</summary>
    internal Vector3 Offset(Vector3 heading, float travelled, float duration)
    {
        var side = Vector3.Cross(Vector3.UnitY, heading);
        side = side.LengthSquared() > 1e-6f ? Vector3.Normalize(side) : Vector3.UnitX;
        var angle = (originAngle + travelled / spiralClearance * 360) * Angles.ToRadians;
        var wide = radius * (duration < fadeDuration ? duration / fadeDuration : 1);
        return Vector3.Transform(Vector3.Cross(heading, side), Quaternion.CreateFromAxisAngle(heading, angle)) * wide;
    }
}
