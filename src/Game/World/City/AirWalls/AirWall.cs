using System.Numerics;

namespace Veyra.World.City;

/// <summary>An invisible box that blocks players. The heading is in degrees.</summary>
public sealed class AirWall
{
    public Vector3 Center { get; init; }

    public Vector3 Size { get; init; }

    public float Heading { get; init; }
}
