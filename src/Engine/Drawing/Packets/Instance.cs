using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>One copy of a mesh in 64 bytes, in the layout that shaders read. The rows hold the matrix from the mesh to the world.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Instance
{
    internal Vector4 RowX, RowY, RowZ;

    /// <summary>Index of palette slot 1 in the packet's colours. Index 0 begins a palette of fifteen white colours.</summary>
    internal int FirstColor;

    internal int FirstBone;

    internal uint Seed;

    /// <summary>
    /// For skinned meshes: 0 for bones of this frame, otherwise <see cref="PoseAt.Next"/> of a baked pose. For other meshes: depth and
    /// phase of their dents as two half floats, or 0.
    /// </summary>
    internal uint NextPose;

    internal Instance(in MovingCopy copy, int firstColor) : this(copy.Place, firstColor, copy.Pose.FirstBone, copy.Seed) =>
        NextPose = copy.Hit.Deviation == 0 ? copy.Pose.Next
            : BitConverter.HalfToUInt16Bits((Half)copy.Hit.Deviation) | (uint)BitConverter.HalfToUInt16Bits((Half)copy.Hit.Lerp) << 16;

    internal Instance(in Matrix4x4 world, int firstColor = 0, int firstBone = 0, uint seed = 0)
    {
        RowX = new Vector4(world.M11, world.M21, world.M31, world.M41);
        RowY = new Vector4(world.M12, world.M22, world.M32, world.M42);
        RowZ = new Vector4(world.M13, world.M23, world.M33, world.M43);
        FirstColor = firstColor;
        FirstBone = firstBone;
        Seed = seed;
    }

    internal Instance(in Placement placement, int firstColor)
    {
        var (sin, cos) = MathF.SinCos(placement.Turn * Angles.ToRadians);
        var scale = placement.Scale;
        var position = placement.Position;
        RowX = new Vector4(cos * scale.X, 0, sin * scale.Z, position.X);
        RowY = new Vector4(0, scale.Y, 0, position.Y);
        RowZ = new Vector4(-sin * scale.X, 0, cos * scale.Z, position.Z);
        FirstColor = firstColor;
        FirstBone = 0;
        Seed = placement.Seed;
    }
}
