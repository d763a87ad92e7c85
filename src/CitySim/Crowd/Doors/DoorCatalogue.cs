using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Crowd.Doors;

/// <summary>Meshes for an open house door: the dark opening and the door leaf.</summary>
public sealed class DoorCatalogue : DataAsset
{
    public const string Path = "City/Doors.asset";

    public MeshLevel[] Opening { get; private set; } = [];

    public MeshLevel[] Wing { get; private set; } = [];

    /// <summary>Distance in metres from the middle of the opening to the hinge, to the right.</summary>
    public float Hinge { get; private set; }

    /// <summary>Distance in metres from the pavement node to the door.</summary>
    public float Outside { get; private set; }
}
