using Engine.Drawing;

namespace CitySim.Props;

/// Things of the streets that give way to a car: lamps, hydrants, bins.
public sealed class PropKind
{
    public string Name { get; init; } = "";

    /// What one sees of it from the blow on, and what is left where it stood.
    public MeshLevel[] Piece { get; init; } = [];

    public MeshLevel[] Foot { get; init; } = [];

    public float Mass { get; init; } = 50;

    public PropSolid[] Solids { get; init; } = [];

    /// Of its place on the ground.
    public float Radius { get; init; } = 0.2f;

    /// Of long things, from the middle to the last place along their x that they stand on with this radius.
    public float Reach { get; init; }

    /// Where it shines by night, from its foot; zero for what doesn't.
    public Vector3 Light { get; init; }

    /// It carries traffic lights.
    public bool HasSignals { get; init; }

    /// The template of what comes out of its foot.
    public string Effect { get; init; } = "";

    public string Sound { get; init; } = "";

    /// The number of the first, by which its tile knows it; each that follows has the next lower one.
    public int First { get; init; } = -1;

    /// X, y, z and turn of each.
    public float[] Places { get; init; } = [];
}
