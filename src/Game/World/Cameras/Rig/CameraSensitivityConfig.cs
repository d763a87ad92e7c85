using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class CameraSensitivityConfig : DataAsset
{
    /// <summary>Factors for horizontal and vertical movement. Missing ones are 1.</summary>
    public Dictionary<CameraSensitivityType, Vector2> Multipliers = [];

    /// <summary>Additional factors for players with a mouse.</summary>
    public PcCoefficient pcCoefficient = new();

    public sealed class PcCoefficient
    {
        public float normal = 1;
        public float aim = 1;
        public float Vehicle = 1;
    }
}
