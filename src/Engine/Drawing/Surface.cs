namespace Engine.Drawing;

/// How a vertex takes light, in four bytes.
/// Slot: 0 keeps the vertex colour; 1 to 15 takes that colour of the instance's palette, multiplied by the vertex colour.
/// Glow: how much it shines by itself at night. Extra: free for the material (the part number of a car, the seed of a window).
public readonly record struct Surface(SurfaceKind Kind, byte Slot = 0, byte Glow = 0, byte Extra = 0);
