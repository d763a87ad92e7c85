using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Assets;

/// <summary>Reads and writes mesh files: a header, followed by parts, vertices, indices and bone weights in their memory layout.</summary>
public static class MeshFile
{
    public const string Kind = "mesh";

    /// <summary>
    /// Version of the format. Raise it after each change of this file, of <see cref="Vertex"/> or of <see cref="BoneWeights"/>, so that old
    /// files are built again.
    /// </summary>
    public const int Version = 2;

    const int Mark = 'M' | 'S' << 8 | 'H' << 16 | Version << 24;

    [StructLayout(LayoutKind.Sequential)]
    record struct Header(int Mark, int Parts, int Vertices, int Indices, int Weights, int Bones, Bounds Bounds);

    public static byte[] Write(MeshData mesh)
    {
        using var stream = new MemoryStream();
        stream.Write(MemoryMarshal.AsBytes<Header>([new Header(Mark, mesh.Parts.Length, mesh.Vertices.Length, mesh.Indices.Length,
            mesh.Weights.Length, mesh.BoneOffsets.Length, mesh.Bounds)]));
        stream.Write(MemoryMarshal.AsBytes<MeshPart>(mesh.Parts));
        stream.Write(MemoryMarshal.AsBytes<Vertex>(mesh.Vertices));
        stream.Write(MemoryMarshal.AsBytes<uint>(mesh.Indices));
        stream.Write(MemoryMarshal.AsBytes<BoneWeights>(mesh.Weights));
        stream.Write(MemoryMarshal.AsBytes<Matrix4x4>(mesh.BoneOffsets));
        return stream.ToArray();
    }

    public static MeshData Read(Stream stream)
    {
        var header = default(Header);
        stream.ReadExactly(MemoryMarshal.AsBytes(new Span<Header>(ref header)));
        if (header.Mark != Mark)
            throw new InvalidDataException("the file isn't a mesh of the current version");
        return new MeshData
        {
            Parts = ReadArray<MeshPart>(header.Parts),
            Vertices = ReadArray<Vertex>(header.Vertices),
            Indices = ReadArray<uint>(header.Indices),
            Weights = ReadArray<BoneWeights>(header.Weights),
            BoneOffsets = ReadArray<Matrix4x4>(header.Bones),
            Bounds = header.Bounds,
        };

        T[] ReadArray<T>(int count) where T : unmanaged
        {
            if (count < 0 || (long)count * Marshal.SizeOf<T>() > stream.Length)
                throw new InvalidDataException("the mesh file is damaged");
            var array = GC.AllocateUninitializedArray<T>(count);
            stream.ReadExactly(MemoryMarshal.AsBytes(array.AsSpan()));
            return array;
        }
    }
}
