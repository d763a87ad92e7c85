using System.Numerics;

namespace Veyra.World.City;

/// A box around its middle, turned by so many degrees.
public sealed class AirWall
{
    public Vector3 Center { get; init; }

    public Vector3 Size { get; init; }

    public float Heading { get; init; }
}
