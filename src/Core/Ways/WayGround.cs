using System.Numerics;

namespace Core.Ways;

/// Where people can walk within a square of 64 m: in cells of a quarter of a metre the height of the ground, where a body
/// may stand anywhere in the cell. Column and row count such squares from the world's origin.
public sealed class WayGround(int column, int row, short[] heights)
{
    /// Metres.
    public const int Size = 64;

    public const int CellsPerMetre = 4;

    public const int Cells = Size * CellsPerMetre;

    /// In place of a height in centimetres: nobody walks there.
    public const short Closed = short.MinValue;

    /// Metres that a body is wide to each side, and high; centimetres that it steps up and down.
    public const float BodyRadius = 0.35f, BodyHeight = 1.8f;

    public const int Step = 35;

    /// From the middle of a cell, so that a body has room wherever in it he stands.
    public const float Room = BodyRadius + 0.7072f / CellsPerMetre;

    const int Mark = 0x31594157;

    public int Column => column;

    public int Row => row;

    /// Row by row.
    public short[] Heights => heights;

    public Vector2 Corner => new(column * Size, row * Size);

    /// Runs of the same height: most ground is flat.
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

    /// Many in one file.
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

    /// Throws an InvalidDataException when the file is damaged.
    public static WayGround Read(byte[] bytes)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(bytes));
            if (reader.ReadInt32() != Mark)
                throw new InvalidDataException("These are no ways.");
            var (column, row) = (reader.ReadInt32(), reader.ReadInt32());
            var heights = new short[Cells * Cells];
            for (var at = 0; at < heights.Length;)
            {
                var count = reader.Read7BitEncodedInt();
                if (count <= 0 || count > heights.Length - at)
                    throw new InvalidDataException("These ways have too many cells.");
                heights.AsSpan(at, count).Fill(reader.ReadInt16());
                at += count;
            }
            return new WayGround(column, row, heights);
        }
        catch (Exception exception) when (exception is EndOfStreamException or FormatException)
        {
            throw new InvalidDataException("These ways end too early.", exception);
        }
    }
}
