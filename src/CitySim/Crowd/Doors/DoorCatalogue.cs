using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Crowd.Doors;

/// What one sees of a door through which somebody goes: the dark behind it, and the wing that turns on its edge.
public sealed class DoorCatalogue : DataAsset
{
    public const string Path = "City/Doors.asset";

    public MeshLevel[] Opening { get; private set; } = [];

    public MeshLevel[] Wing { get; private set; } = [];

    /// Where the wing hangs, to the right of the middle of the opening.
    public float Hinge { get; private set; }

    /// Metres from where people appear and disappear to the door.
    public float Outside { get; private set; }
}
