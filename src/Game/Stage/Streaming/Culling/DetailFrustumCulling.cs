namespace Veyra.Stage.Streaming;

/// For single things and coarse cells.
public sealed class DetailFrustumCulling : FrustumCulling<DetailFrustumCulling>;
