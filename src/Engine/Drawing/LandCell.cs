using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>A square of terrain: a grid of heights and kinds of ground.</summary>
public sealed class LandCell
{
    /// <summary>Metres between two grid points.</summary>
    public const int Step = 4;

    /// <summary>Metres along a side of the cell.</summary>
    public const int Size = 256;

    const int Steps = Size / Step;

    /// <summary>Grid points in a stored row, with an extra point beyond each side for the normals along the edges.</summary>
    const int Row = Steps + 3;

    const int Points = Row * Row;

    /// <summary>Lowest possible height in metres. Heights are stored as centimetres above it.</summary>
    const float Lowest = -50;

    readonly ushort[] heights;
    readonly byte[] grounds;

    LandCell(ushort[] heights, byte[] grounds)
    {
        this.heights = heights;
        this.grounds = grounds;
        (Least, Most) = (new Vector2(Size), Vector2.Zero);
        for (var z = 0; z <= Steps; z++)
            for (var x = 0; x <= Steps; x++)
                if (Height(x, z) > 0)
                {
                    Least = Vector2.Min(Least, new Vector2(x, z) * Step);
                    Most = Vector2.Max(Most, new Vector2(x, z) * Step);
                }
    }

    /// <summary>Lower corner, in metres from the cell's corner, of the area that lies above street level. The rest is never seen.</summary>
    public Vector2 Least { get; }

    /// <summary>Upper corner, in metres from the cell's corner, of the area that lies above street level.</summary>
    public Vector2 Most { get; }

    /// <summary>Creates a cell. The function gets positions in metres from the cell's corner.</summary>
    public static LandCell Make(Func<int, int, (float Height, byte Ground)> pointAt)
    {
        var cell = new LandCell(new ushort[Points], new byte[Points]);
        for (var i = 0; i < Points; i++)
        {
            var (height, ground) = pointAt((i % Row - 1) * Step, (i / Row - 1) * Step);
            cell.heights[i] = (ushort)Math.Clamp((height - Lowest) * 100, 0, ushort.MaxValue);
            cell.grounds[i] = ground;
        }
        return cell;
    }

    /// <summary>Reads a cell from a file's bytes. Throws InvalidDataException if the size is wrong.</summary>
    public static LandCell Read(ReadOnlySpan<byte> file) => file.Length == Points * 3
        ? new LandCell(MemoryMarshal.Cast<byte, ushort>(file[..(Points * 2)]).ToArray(), file[(Points * 2)..].ToArray())
        : throw new InvalidDataException($"A land cell must have {Points * 3} bytes, not {file.Length}.");

    public byte[] Write() => [.. MemoryMarshal.AsBytes(heights.AsSpan()), .. grounds];

    /// <summary>Returns the height in metres at a position in metres from the cell's corner, as on the finest mesh.</summary>
    public float HeightAt(float x, float z)
    {
        var column = Math.Clamp((int)(x / Step), 0, Steps - 1);
        var row = Math.Clamp((int)(z / Step), 0, Steps - 1);
        var (right, up) = (x / Step - column, z / Step - row);
        var (near, far) = (Height(column, row), Height(column + 1, row + 1));
        return right > up ? near + (Height(column + 1, row) - near) * right + (far - Height(column + 1, row)) * up
            : near + (Height(column, row + 1) - near) * up + (far - Height(column, row + 1)) * right;
    }

    public byte GroundAt(float x, float z) => grounds[Index((int)MathF.Round(x / Step), (int)MathF.Round(z / Step))];

    /// <summary>
    /// Returns a mesh that uses every stride-th grid point. Skirts hang from its edges and hide the gaps to coarser neighbours.
    /// </summary>
    public MeshData MakeMesh(int stride, Color32[] colors)
    {
        var count = Steps / stride + 1;
        var vertices = new List<Vertex>(count * (count + 4));
        var indices = new List<uint>(count * (count + 4) * 6);
        for (var z = 0; z < count; z++)
            for (var x = 0; x < count; x++)
                vertices.Add(VertexAt(x * stride, z * stride, colors));
        for (var z = 0; z < count - 1; z++)
            for (var x = 0; x < count - 1; x++)
                if (Rises(x * stride, z * stride))
                    AddSquare(z * count + x, (z + 1) * count + x, (z + 1) * count + x + 1, z * count + x + 1);
        var depth = 1 + stride * 0.8f;
        for (var side = 0; side < 4; side++)
        {
            var first = vertices.Count;
            for (var i = 0; i < count; i++)
            {
                var hanging = vertices[Edge(side, i)];
                hanging.Position.Y -= depth;
                vertices.Add(hanging);
                if (i > 0 && hanging.Position.Y + depth > 0)
                    AddSquare(first + i - 1, Edge(side, i - 1), Edge(side, i), first + i);
            }
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };

        bool Rises(int x, int z) => MathF.Max(MathF.Max(Height(x, z), Height(x + stride, z)),
            MathF.Max(Height(x, z + stride), Height(x + stride, z + stride))) > 0;

        // Returns the index of a vertex on an edge, in order from left to right when seen from outside.
        int Edge(int side, int i) => side switch
        {
            0 => i,
            1 => i * count + count - 1,
            2 => (count - 1) * count + count - 1 - i,
            _ => (count - 1 - i) * count,
        };

        void AddSquare(int a, int b, int c, int d) => indices.AddRange((uint)a, (uint)b, (uint)c, (uint)a, (uint)c, (uint)d);
    }

    /// <summary>Returns a part of the finest mesh, for collisions.</summary>
    public MeshData MakeSolid(int column, int row, int steps)
    {
        var vertices = new Vertex[(steps + 1) * (steps + 1)];
        var indices = new List<uint>(steps * steps * 6);
        for (var i = 0; i < vertices.Length; i++)
        {
            var (x, z) = (column + i % (steps + 1), row + i / (steps + 1));
            vertices[i].Position = new Vector3(x * Step, Height(x, z), z * Step);
            if (i % (steps + 1) < steps && i / (steps + 1) < steps)
                indices.AddRange((uint)i, (uint)(i + steps + 1), (uint)(i + steps + 2), (uint)i, (uint)(i + steps + 2), (uint)(i + 1));
        }
        return new MeshData { Vertices = vertices, Indices = [.. indices] };
    }

    /// <summary>
    /// Returns the vertex at a grid point. Its colour is blended with those of its neighbours, for soft borders between kinds of ground.
    /// </summary>
    Vertex VertexAt(int x, int z, Color32[] colors) => new()
    {
        Position = new Vector3(x * Step, Height(x, z), z * Step),
        Normal = Vector3.Normalize(new Vector3(Height(x - 1, z) - Height(x + 1, z), 2 * Step, Height(x, z - 1) - Height(x, z + 1))),
        Color = Color32.Mix(ColorAt(x, z, colors), Color32.Mix(Color32.Mix(ColorAt(x - 1, z, colors), ColorAt(x + 1, z, colors), 0.5f),
            Color32.Mix(ColorAt(x, z - 1, colors), ColorAt(x, z + 1, colors), 0.5f), 0.5f), 0.66f),
    };

    Color32 ColorAt(int x, int z, Color32[] colors) => colors[Math.Min(grounds[Index(x, z)], colors.Length - 1)];

    float Height(int x, int z) => heights[Index(x, z)] / 100f + Lowest;

    static int Index(int x, int z) => Math.Clamp(z + 1, 0, Row - 1) * Row + Math.Clamp(x + 1, 0, Row - 1);
}
