namespace Veyra.Stage.Streaming;

/// <summary>View culling for single objects and coarse cells.</summary>
public sealed class DetailFrustumCulling : FrustumCulling<DetailFrustumCulling>;
