namespace Engine.Drawing;

/// <summary>
/// A shadow tile of one person or car. Place holds the scale (X, Y) and offset (Z, W) from the sun's shadow map to the tile.
/// </summary>
readonly record struct CrispTile(Vector4 Place, Range Casters, Matrix4x4 View)
{
    /// <summary>Width and height of a tile in texels.</summary>
    internal const int Size = 512;
}
