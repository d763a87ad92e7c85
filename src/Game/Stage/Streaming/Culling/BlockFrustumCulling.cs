namespace Veyra.Stage.Streaming;

/// For whole tiles. Closed unless somebody opens it.
public sealed class BlockFrustumCulling : FrustumCulling<BlockFrustumCulling>;
