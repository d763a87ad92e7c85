using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Traffic;

/// All cars that traffic is made of, as content made them.
public sealed class CarCatalogue : DataAsset
{
    public const string Path = "City/Cars.asset";

    /// The position is the model's number.
    public CarKind[] Kinds { get; private set; } = [];

    /// One for all cars, larger or smaller. Its axle is x and its outer face looks to the right.
    public MeshLevel[] Wheel { get; private set; } = [];

    /// An indicator that is on.
    public MeshLevel[] Lens { get; private set; } = [];

    /// Around a lamp at night.
    public MeshLevel[] Glow { get; private set; } = [];

    /// An open door of a bus, seen from outside. Its origin is on the ground below, x points outwards.
    public MeshLevel[] Doorway { get; private set; } = [];

    /// The soft dark patch on the ground, one metre wide and long.
    public MeshLevel[] Shadow { get; private set; } = [];
}
