namespace Engine.Drawing;

/// <summary>A range of indices that is drawn with one material.</summary>
public readonly record struct MeshPart(int FirstIndex, int IndexCount);
