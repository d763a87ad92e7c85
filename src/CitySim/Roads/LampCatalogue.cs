using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Roads;

/// <summary>
/// Shape and places of the lamps in a traffic light. All lamps share one mesh, which is drawn in the colour of the light.
/// </summary>
public sealed class LampCatalogue : DataAsset
{
    public const string Path = "City/Lamps.asset";

    public MeshLevel[] Lamp { get; private set; } = [];

    /// <summary>Positions of the yellow lamps, relative to the foot of the traffic light.</summary>
    public Vector3[] Heads { get; private set; } = [];

    /// <summary>Position between the red and the green arrow for left turns. They hang beside the lamps on the post.</summary>
    public Vector3 Arrow => Heads.Length == 0 ? default : Heads[0] + new Vector3(0.5f, 0, 0);

    /// <summary>Distance in metres from a yellow lamp up to the red one and down to the green one.</summary>
    public float Step { get; private set; }

    /// <summary>Position of the red lamp for pedestrians, relative to the foot of the traffic light.</summary>
    public Vector3 WalkerLamp { get; private set; }

    /// <summary>Distance in metres from the pedestrians' red lamp down to the green one.</summary>
    public float WalkerStep { get; private set; }

    /// <summary>Size of the pedestrians' lamps relative to those for cars.</summary>
    public float WalkerSize { get; private set; } = 1;
}
