namespace Engine.Drawing;

/// <summary>
/// Material properties of a vertex in four bytes. Slot 0 keeps the vertex colour; slots 1 to 15 multiply it by that colour of the
/// instance's palette. Glow is the brightness at night. Extra depends on the kind: movement in the wind in steps of 2 mm, the cut of
/// clothes, or the windows of distant walls.
/// </summary>
public readonly record struct Surface(SurfaceKind Kind, byte Slot = 0, byte Glow = 0, byte Extra = 0);
