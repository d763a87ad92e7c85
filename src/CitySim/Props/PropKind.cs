using Engine.Drawing;

namespace CitySim.Props;

/// <summary>A kind of street object that a car can knock over, such as a lamp, a hydrant or a bin.</summary>
public sealed class PropKind
{
    public string Name { get; init; } = "";

    /// <summary>Meshes of the part that is knocked over.</summary>
    public MeshLevel[] Piece { get; init; } = [];

    /// <summary>Meshes of the part that remains on the ground.</summary>
    public MeshLevel[] Foot { get; init; } = [];

    /// <summary>Mass in kilograms.</summary>
    public float Mass { get; init; } = 50;

    public PropSolid[] Solids { get; init; } = [];

    /// <summary>Radius in metres of the object's base.</summary>
    public float Radius { get; init; } = 0.2f;

    /// <summary>For long objects, the distance in metres from the middle to an end, along the x-axis; otherwise 0.</summary>
    public float Reach { get; init; }

    /// <summary>Position of the lamp relative to the foot; zero if there is none.</summary>
    public Vector3 Light { get; init; }

    /// <summary>Whether the object carries traffic lights.</summary>
    public bool HasSignals { get; init; }

    /// <summary>Name of the effect that comes out of the foot, such as a jet of water.</summary>
    public string Effect { get; init; } = "";

    public string Sound { get; init; } = "";

    /// <summary>Number of the first object of this kind in its tile. Each further one has the next lower number.</summary>
    public int First { get; init; } = -1;

    /// <summary>Position (x, y, z) and turn in degrees of each object, four values each.</summary>
    public float[] Places { get; init; } = [];
}
