/*
 * Gathers the solid shapes of a scene, turns them into bytes and reads them back. Upright boxes
 * and posts become prisms, each an outline on the ground with a bottom and a top, while tilted
 * boxes and meshes become loose triangles. Write and Read share one layout that holds no version,
 * so both must change together.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Core.Ways;
using Engine.Drawing;

namespace Content.Solids;

/// All that people bump into or stand on in a scene. Who makes a scene adds its list as an asset of the kind Source, whose
/// name ends in ".solids", and the builder makes from it where one can walk.
public sealed class SolidList(int left, int bottom, int width, int depth)
{
    /// The faces of a box, as corners of which each bit says on which side it lies.
    static readonly int[] boxFaces =
        [0, 1, 5, 0, 5, 4, 2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 7, 5, 1, 3, 7, 0, 2, 3, 0, 3, 1, 4, 7, 6, 4, 5, 7];

    /// The part of the world in which people walk, in metres.
    public (int Left, int Bottom, int Width, int Depth) Area => (left, bottom, width, depth);

    public List<SolidPrism> Prisms { get; } = [];

    public List<SolidFace> Faces { get; } = [];

    public void AddBox(Bounds box, bool isWater = false) => AddBox(box, Matrix4x4.Identity, isWater);

    public void AddBox(Bounds box, in Matrix4x4 matrix, bool isWater = false)
    {
        // Bit 0 of the index picks the side in X, bit 1 in Y and bit 2 in Z. Corner 5 is binary
        // 101, so it has the greatest X and Z but the least Y.
        var corners = new Vector3[8];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Vector3.Transform(new Vector3((i & 1) != 0 ? box.Max.X : box.Min.X, (i & 2) != 0 ? box.Max.Y : box.Min.Y,
                (i & 4) != 0 ? box.Max.Z : box.Min.Z), matrix);
        // These four parts of the matrix mix height with X or Z. If they are near zero, the box
        // stays level, so corners 0, 1, 5 and 4 go round its floor at one height.
        var isUpright = MathF.Abs(matrix.M21) + MathF.Abs(matrix.M23) + MathF.Abs(matrix.M12) + MathF.Abs(matrix.M32) < 1e-4f;
        if (isUpright)
            Prisms.Add(new SolidPrism(new Outline([Flat(corners[0]), Flat(corners[1]), Flat(corners[5]), Flat(corners[4])]), corners[0].Y,
                corners[2].Y, isWater));
        else
            for (var i = 0; i < boxFaces.Length; i += 3)
                Faces.Add(new SolidFace(corners[boxFaces[i]], corners[boxFaces[i + 1]], corners[boxFaces[i + 2]]));
    }

    public void AddPost(Vector3 center, float radius, float height, in Matrix4x4 matrix)
    {
        var middle = Vector3.Transform(center, matrix);
        // Radius and height both take the scale of the Y axis. With middle.Y 3, height 3 and scale
        // 2 the post reaches from 0 to 6.
        var scale = Vector3.TransformNormal(Vector3.UnitY, matrix).Length();
        Prisms.Add(new SolidPrism(new Outline([Flat(middle)], radius * scale), middle.Y - height * scale / 2, middle.Y + height * scale / 2,
            false));
    }

    public void AddMesh(MeshData mesh, in Matrix4x4 matrix)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
            Faces.Add(new SolidFace(At(i, matrix), At(i + 1, matrix), At(i + 2, matrix)));

        Vector3 At(int index, in Matrix4x4 matrix) => Vector3.Transform(mesh.Vertices[mesh.Indices[index]].Position, matrix);
    }

    public byte[] Write()
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        foreach (var number in (ReadOnlySpan<int>)[left, bottom, width, depth, Prisms.Count])
            writer.Write(number);
        foreach (var prism in Prisms)
        {
            writer.Write((byte)prism.Outline.Corners.Length);
            writer.Write(MemoryMarshal.AsBytes<Vector2>(prism.Outline.Corners));
            writer.Write(prism.Outline.Radius);
            writer.Write(prism.Bottom);
            writer.Write(prism.Top);
            writer.Write(prism.IsWater);
        }
        // Faces come last and without a count, as they fill the rest. They are copied as they lie
        // in memory, so the fields of SolidFace are part of the layout.
        writer.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Faces)));
        return bytes.ToArray();
    }

    public static SolidList Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var list = new SolidList(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        // Here left counts the prisms still to be read, not the edge of the area.
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            // A corner is two floats, thus 8 bytes. Arguments are evaluated from left to right,
            // which keeps the reads in the order of Write.
            var corners = MemoryMarshal.Cast<byte, Vector2>(reader.ReadBytes(reader.ReadByte() * 8)).ToArray();
            list.Prisms.Add(new SolidPrism(new Outline(corners, reader.ReadSingle()), reader.ReadSingle(), reader.ReadSingle(),
                reader.ReadBoolean()));
        }
        list.Faces.AddRange(MemoryMarshal.Cast<byte, SolidFace>(bytes.AsSpan((int)reader.BaseStream.Position)));
        return list;
    }

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
