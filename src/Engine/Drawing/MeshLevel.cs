namespace Engine.Drawing;

/// A mesh that is shown up to this distance in metres.
public readonly record struct MeshLevel(Mesh Mesh, float Until = float.PositiveInfinity);
