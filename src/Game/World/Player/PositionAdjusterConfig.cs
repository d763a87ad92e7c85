using Engine.Assets;

namespace Veyra.World.Player;

public sealed class PositionAdjusterConfig : DataAsset
{
    public float maxSearchRadius = 10;
    public int maxIterations = 50;

    /// <summary>Distance in metres between two rings of tested positions.</summary>
    public float stepDistance = 0.5f;

    /// <summary>Height in metres above a position at which the search for its ground starts.</summary>
    public float groundCheckDistance = 1;

    public float pedRadius = 0.3f;

    /// <summary>Layers of the obstacles that make a position unusable.</summary>
    public int player_excludeLayers = Layers.All;

    /// <summary>Layers of the obstacles that block the way to a position.</summary>
    public int excludeLayers = Layers.All;

    /// <summary>Layers that count as ground.</summary>
    public int groundLayer = 1;
}
