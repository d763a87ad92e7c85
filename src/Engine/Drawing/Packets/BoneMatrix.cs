using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>The matrix of a bone from the mesh at rest to the posed mesh, in the layout that shaders read.</summary>
[StructLayout(LayoutKind.Sequential)]
readonly struct BoneMatrix(in Matrix4x4 m)
{
    readonly Vector4 rowX = new(m.M11, m.M21, m.M31, m.M41);
    readonly Vector4 rowY = new(m.M12, m.M22, m.M32, m.M42);
    readonly Vector4 rowZ = new(m.M13, m.M23, m.M33, m.M43);
}
