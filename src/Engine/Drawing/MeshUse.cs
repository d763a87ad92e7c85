namespace Engine.Drawing;

/// How often a frame draws a mesh, and the triangles of all these copies together.
public readonly record struct MeshUse(Mesh Mesh, int Copies, int Triangles);
