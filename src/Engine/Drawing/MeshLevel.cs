namespace Engine.Drawing;

/// <summary>
/// A mesh that is shown up to a distance in metres. If Material is null, the material of the whole list of copies is used.
/// </summary>
public readonly record struct MeshLevel(Mesh Mesh, float Until = float.PositiveInfinity, Material? Material = null);
