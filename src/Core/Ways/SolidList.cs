/*
 * Collects the solid shapes of a scene and turns them into bytes and back. Callers fill the two
 * lists directly or through the helper for posts. Write and Read must agree on the order and width
 * of each value, because the data doesn't describe itself.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Core.Ways;

/// <summary>
/// All solid objects of a scene. A scene adds its list as a Source asset whose name ends in ".solids", and the builder calculates from it
/// where people can walk.
/// </summary>
public sealed class SolidList(int left, int bottom, int width, int depth)
{
    /// <summary>The area of the scene in which people walk, in metres.</summary>
    public (int Left, int Bottom, int Width, int Depth) Area => (left, bottom, width, depth);

    public List<SolidPrism> Prisms { get; } = [];

    public List<SolidFace> Faces { get; } = [];

    /// <summary>
    /// Adds an upright circle, given as one corner with a radius. The centre is at half the height:
    /// a middle at Y 3, height 2 and scale 2 give a bottom of 1 and a top of 5.
    /// </summary>
    public void AddPost(Vector3 center, float radius, float height, in Matrix4x4 matrix)
    {
        var middle = Vector3.Transform(center, matrix);
        // The length of the transformed Y axis also scales the radius; a tilt in the matrix
        // doesn't tilt the post.
        var scale = Vector3.TransformNormal(Vector3.UnitY, matrix).Length();
        Prisms.Add(new SolidPrism(new Outline([Flat(middle)], radius * scale), middle.Y - height * scale / 2, middle.Y + height * scale / 2,
            false));
    }

    public byte[] Write()
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        foreach (var number in (ReadOnlySpan<int>)[left, bottom, width, depth, Prisms.Count])
            writer.Write(number);
        foreach (var prism in Prisms)
        {
            // One byte holds the count, which limits an outline to 255 corners.
            writer.Write((byte)prism.Outline.Corners.Length);
            writer.Write(MemoryMarshal.AsBytes<Vector2>(prism.Outline.Corners));
            writer.Write(prism.Outline.Radius);
            writer.Write(prism.Bottom);
            writer.Write(prism.Top);
            writer.Write(prism.IsWater);
        }
        // The faces have no count: Read takes all remaining bytes as faces, so nothing may follow
        // them.
        writer.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Faces)));
        return bytes.ToArray();
    }

    public static SolidList Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var list = new SolidList(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var corners = MemoryMarshal.Cast<byte, Vector2>(reader.ReadBytes(reader.ReadByte() * 8)).ToArray();
            list.Prisms.Add(new SolidPrism(new Outline(corners, reader.ReadSingle()), reader.ReadSingle(), reader.ReadSingle(),
                reader.ReadBoolean()));
        }
        list.Faces.AddRange(MemoryMarshal.Cast<byte, SolidFace>(bytes.AsSpan((int)reader.BaseStream.Position)));
        return list;
    }

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
