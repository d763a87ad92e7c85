namespace Engine.Drawing;

/// A shadow with a map of its own: from places in the sun's map to those in its tile, scale and then offset.
readonly record struct CrispTile(Vector4 Place, Range Casters, Matrix4x4 View)
{
    /// Texels along each side.
    internal const int Size = 512;
}
