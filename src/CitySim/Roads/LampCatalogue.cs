using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Roads;

/// What glows in a traffic light: one lamp for all, which takes its colour.
public sealed class LampCatalogue : DataAsset
{
    public const string Path = "City/Lamps.asset";

    public MeshLevel[] Lamp { get; private set; } = [];

    /// Where the yellow lamps are, from the foot of the light.
    public Vector3[] Heads { get; private set; } = [];

    /// The red ones are so many metres above them, the green ones below.
    public float Step { get; private set; }

    /// Those for people on foot: the red one, the metres from there down to the green one, and their size beside the others.
    public Vector3 WalkerLamp { get; private set; }

    public float WalkerStep { get; private set; }

    public float WalkerSize { get; private set; } = 1;
}
