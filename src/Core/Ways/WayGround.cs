using System.Numerics;

namespace Core.Ways;

/// <summary>
/// Walkable ground in a square of 64 m, as the height of each cell of 0.25 m in which a body can stand. Column and row count such squares
/// from the origin of the world.
/// </summary>
public sealed class WayGround(int column, int row, short[] heights)
{
    /// <summary>Side of the square in metres.</summary>
    public const int Size = 64;

    public const int CellsPerMetre = 4;

    public const int Cells = Size * CellsPerMetre;

    /// <summary>Marks a cell in which nobody can walk, in place of its height in centimetres.</summary>
    public const short Closed = short.MinValue;

    /// <summary>Half the width of a body in metres.</summary>
    public const float BodyRadius = 0.35f;

    /// <summary>Height of a body in metres.</summary>
    public const float BodyHeight = 1.8f;

    /// <summary>Greatest height of a step in centimetres.</summary>
    public const int Step = 35;

    /// <summary>Distance in metres from the middle of a cell that must be free, so that a body can stand anywhere in it.</summary>
    public const float Room = BodyRadius + 0.7072f / CellsPerMetre;

    const int Mark = 0x31594157;

    public int Column => column;

    public int Row => row;

    /// <summary>Height of each cell in centimetres, row by row.</summary>
    public short[] Heights => heights;

    public Vector2 Corner => new(column * Size, row * Size);

    /// <summary>Writes the heights as runs of equal values, because most ground is flat.</summary>
    public byte[] Write()
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(Mark);
        writer.Write(column);
        writer.Write(row);
        for (int from = 0, to; from < heights.Length; from = to)
        {
            for (to = from + 1; to < heights.Length && heights[to] == heights[from]; to++)
            {
            }
            writer.Write7BitEncodedInt(to - from);
            writer.Write(heights[from]);
        }
        return bytes.ToArray();
    }

    /// <summary>Writes several squares into one file.</summary>
    public static byte[] WriteAll(IEnumerable<WayGround> grounds)
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        foreach (var ground in grounds.Select(static ground => ground.Write()))
        {
            writer.Write(ground.Length);
            writer.Write(ground);
        }
        return bytes.ToArray();
    }

    public static IEnumerable<WayGround> ReadAll(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        while (reader.BaseStream.Position < bytes.Length)
            yield return Read(reader.ReadBytes(reader.ReadInt32()));
    }

    /// <summary>Reads a square. Throws an <see cref="InvalidDataException"/> if the data is damaged.</summary>
    public static WayGround Read(byte[] bytes)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(bytes));
            if (reader.ReadInt32() != Mark)
                throw new InvalidDataException("The file contains no walkable ground.");
            var (column, row) = (reader.ReadInt32(), reader.ReadInt32());
            var heights = new short[Cells * Cells];
            for (var at = 0; at < heights.Length;)
            {
                var count = reader.Read7BitEncodedInt();
                if (count <= 0 || count > heights.Length - at)
                    throw new InvalidDataException("The walkable ground has too many cells.");
                heights.AsSpan(at, count).Fill(reader.ReadInt16());
                at += count;
            }
            return new WayGround(column, row, heights);
        }
        catch (Exception exception) when (exception is EndOfStreamException or FormatException)
        {
            throw new InvalidDataException("The data of the walkable ground is incomplete.", exception);
        }
    }
}
