using System.Buffers.Binary;

namespace Content.Recipes;

/// <summary>Reads font collections: files with several fonts that share their tables.</summary>
static class FontCollection
{
    public static bool IsCollection(ReadOnlySpan<byte> file) => file.StartsWith("ttcf"u8);

    /// <summary>Returns one of the fonts as a file of its own: its list of tables, followed by the tables.</summary>
    public static byte[] Extract(ReadOnlySpan<byte> collection, int face)
    {
        const int entrySize = 16;
        var start = Number(collection, 12 + 4 * face);
        var tableCount = BinaryPrimitives.ReadUInt16BigEndian(collection[(start + 4)..]);
        var header = collection.Slice(start, 12 + entrySize * tableCount).ToArray();
        using var font = new MemoryStream();
        font.Write(header);
        for (var i = 0; i < tableCount; i++)
        {
            var entry = 12 + entrySize * i;
            var offset = Number(header, entry + 8);
            var length = Number(header, entry + 12);
            BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(entry + 8), (int)font.Length);
            font.Write(collection.Slice(offset, length));
            font.Write(new byte[-length & 3]);
        }
        font.Position = 0;
        font.Write(header);
        return font.ToArray();
    }

    static int Number(ReadOnlySpan<byte> bytes, int place) => BinaryPrimitives.ReadInt32BigEndian(bytes[place..]);
}
