using Engine.Assets;

namespace Veyra.World.Player;

public sealed class PositionAdjusterConfig : DataAsset
{
    public float maxSearchRadius = 10;
    public int maxIterations = 50;

    /// Between the rings of places that are tried.
    public float stepDistance = 0.5f;

    /// From how far above a place its ground is looked for.
    public float groundCheckDistance = 1;

    public float pedRadius = 0.3f;

    // Layers that are in the way of who stands there, and on the way there; and those that carry him.
    public int player_excludeLayers = Layers.All;
    public int excludeLayers = Layers.All;
    public int groundLayer = 1;
}
