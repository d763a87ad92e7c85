namespace Engine.Interface;

/// A small white picture whose middle stretches, and how far it reaches over the box that it covers, in pixels.
readonly record struct Skin(Tile Tile, int Edge, float Overhang)
{
    internal Vector4 Slices => new(Edge);
}
