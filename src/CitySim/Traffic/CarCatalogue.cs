using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Traffic;

/// <summary>All kinds of cars in the traffic and the meshes that they share. Made by the content builder.</summary>
public sealed class CarCatalogue : DataAsset
{
    public const string Path = "City/Cars.asset";

    /// <summary>Kinds of cars. The index is the model number.</summary>
    public CarKind[] Kinds { get; private set; } = [];

    /// <summary>
    /// Mesh of the wheel that all cars share, scaled per kind. Its axle is the x-axis, and its outer face points to the right.
    /// </summary>
    public MeshLevel[] Wheel { get; private set; } = [];

    /// <summary>Mesh of an indicator that is switched on.</summary>
    public MeshLevel[] Lens { get; private set; } = [];

    /// <summary>Mesh of the glow around a lamp at night.</summary>
    public MeshLevel[] Glow { get; private set; } = [];

    /// <summary>Mesh of an open bus door, seen from outside. Its origin is on the ground below the door, and x points outwards.</summary>
    public MeshLevel[] Doorway { get; private set; } = [];

    /// <summary>Mesh of the soft shadow on the ground, one metre wide and long.</summary>
    public MeshLevel[] Shadow { get; private set; } = [];
}
