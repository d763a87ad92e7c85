using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class CameraSensitivityConfig : DataAsset
{
    /// Sideways, and up and down. What is left out is 1.
    public Dictionary<CameraSensitivityType, Vector2> Multipliers = [];

    /// Factors on what the player set, where he has a mouse.
    public PcCoefficient pcCoefficient = new();

    public sealed class PcCoefficient
    {
        public float normal = 1;
        public float aim = 1;
        public float Vehicle = 1;
    }
}
