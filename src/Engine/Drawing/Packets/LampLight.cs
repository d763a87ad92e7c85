using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>A lamp in the layout that shaders read.</summary>
[StructLayout(LayoutKind.Sequential)]
struct LampLight
{
    /// <summary>World position, and the range in metres in W.</summary>
    internal Vector4 Place;

    internal Vector4 Light;

    /// <summary>X and z of the lamp's direction, then the cosine of half its angle, or -1 for light in all directions.</summary>
    internal Vector4 Cone;
}
