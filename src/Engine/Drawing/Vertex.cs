using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// One corner of a mesh, 32 bytes, as it lies in files and in the graphics card's buffers.
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public Vector3 Position;
    public PackedNormal Normal;

    /// sRGB with Shade in the fourth byte: how much of the sky's light arrives here, baked.
    public Color32 Color;

    /// What the surface is made of, and what the instance may change.
    public Surface Surface;

    /// Texture coordinates; on walls, places in cells and floors.
    public Vector2 Uv;
}
