namespace Engine.Drawing;

/// <summary>How often a frame draws a mesh, and the number of triangles of all copies together.</summary>
public readonly record struct MeshUse(Mesh Mesh, int Copies, int Triangles);
