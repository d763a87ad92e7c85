using Engine.Drawing;

namespace Engine.Interface;

/// A place in the atlas, in texels.
readonly record struct Tile(Texture Texture, int X, int Y, int Width, int Height)
{
    internal Vector4 Source => new(X, Y, Width, Height);
}
