using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// A lamp as the shaders read it.
[StructLayout(LayoutKind.Sequential)]
struct LampLight
{
    /// W: range.
    internal Vector4 Place;

    internal Vector4 Light;

    /// X and z of its direction, then the cosine of half its angle.
    internal Vector4 Cone;
}
