namespace Engine.Interface;

/// <summary>
/// A small white image whose middle can be stretched. <paramref name="Overhang"/> is how far it extends beyond the box that it covers, in
/// pixels.
/// </summary>
readonly record struct Skin(Tile Tile, int Edge, float Overhang)
{
    internal Vector4 Slices => new(Edge);
}
