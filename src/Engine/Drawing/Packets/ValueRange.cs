namespace Engine.Drawing;

/// <summary>Ranges of property values in a packet's lists of vectors and textures.</summary>
readonly record struct ValueRange(int FirstVector, int VectorCount, int FirstTexture, int TextureCount)
{
    internal bool IsEmpty => VectorCount == 0 && TextureCount == 0;
}
