namespace Engine.Drawing;

/// How a vertex takes light, in four bytes.
/// Slot: 0 keeps the vertex colour; 1 to 15 takes that colour of the instance's palette, multiplied by the vertex colour.
/// Glow: how much it shines by itself at night. Extra: how far the wind moves it, 2 mm a step; of worn clothes their cut, of distant walls
/// their windows.
public readonly record struct Surface(SurfaceKind Kind, byte Slot = 0, byte Glow = 0, byte Extra = 0);
