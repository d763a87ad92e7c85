using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>A vertex of a mesh in 32 bytes, with the same layout in files and on the graphics card.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public Vector3 Position;
    public PackedNormal Normal;

    /// <summary>sRGB colour. The fourth byte is the baked share of the sky's light that arrives here.</summary>
    public Color32 Color;

    /// <summary>Kind of material, palette slot and further surface properties.</summary>
    public Surface Surface;

    /// <summary>Texture coordinates. On distant walls they count windows and floors.</summary>
    public Vector2 Uv;
}
