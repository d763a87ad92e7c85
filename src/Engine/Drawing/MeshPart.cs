namespace Engine.Drawing;

/// A run of indices that is drawn with one material.
public readonly record struct MeshPart(int FirstIndex, int IndexCount);
