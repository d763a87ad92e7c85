namespace Engine.Drawing;

/// Property values in a packet's lists.
readonly record struct ValueRange(int FirstVector, int VectorCount, int FirstTexture, int TextureCount)
{
    internal bool IsEmpty => VectorCount == 0 && TextureCount == 0;
}
