namespace Engine.Drawing;

/// <summary>
/// A box that stands in the water and stops rings, seen from above: its middle, half its size, and the direction of its width, all in
/// metres along x and z.
/// </summary>
public readonly record struct WaterObstacle(Vector2 Middle, Vector2 Half, Vector2 Along);
