using Engine.Drawing;

namespace Engine.Interface;

/// <summary>An area of the atlas, in texels.</summary>
readonly record struct Tile(Texture Texture, int X, int Y, int Width, int Height)
{
    internal Vector4 Source => new(X, Y, Width, Height);
}
