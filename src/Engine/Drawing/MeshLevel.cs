namespace Engine.Drawing;

/// A mesh that is shown up to this distance in metres. Without a material of its own it takes that of all levels.
public readonly record struct MeshLevel(Mesh Mesh, float Until = float.PositiveInfinity, Material? Material = null);
