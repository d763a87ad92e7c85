namespace Veyra.Stage.Streaming;

/// <summary>View culling for whole tiles. Switched off by default.</summary>
public sealed class BlockFrustumCulling : FrustumCulling<BlockFrustumCulling>;
