using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Collects texture changes from all threads until the next frame packet takes them.</summary>
sealed class TextureWrites
{
    /// <summary>One changed region. Its pixels are in Own, or else in Bytes from FirstByte on.</summary>
    internal readonly record struct Write(Texture Texture, int X, int Y, int Width, int Height, int Level, int FirstByte,
        byte[]? Own = null);

    /// <summary>Initial capacity in bytes, so that normal frames don't allocate. Memory beyond it is released after loading.</summary>
    const int KeptBytes = 2 << 20;

    static TextureWrites waiting = new();
    static readonly Lock door = new();

    internal readonly List<Write> Writes = [];
    internal readonly List<byte> Bytes = new(KeptBytes);

    internal static void Add(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels, int bytesPerRow, int level)
    {
        lock (door)
        {
            var first = waiting.Bytes.Count;
            waiting.Writes.Add(new Write(texture, x, y, width, height, level, first));
            CollectionsMarshal.SetCount(waiting.Bytes, first + width * height * 4);
            var target = CollectionsMarshal.AsSpan(waiting.Bytes)[first..];
            for (var row = 0; row < height; row++)
                pixels.Slice(row * bytesPerRow, width * 4).CopyTo(target[(row * width * 4)..]);
        }
    }

    /// <summary>Adds a whole level and keeps its array instead of copying it, so that other threads don't wait.</summary>
    internal static void Add(Texture texture, int width, int height, byte[] pixels, int level)
    {
        lock (door)
            waiting.Writes.Add(new Write(texture, 0, 0, width, height, level, 0, pixels));
    }

    /// <summary>Returns all changes collected so far and reuses the given collection for the next ones.</summary>
    internal static TextureWrites Exchange(TextureWrites used)
    {
        used.Writes.Clear();
        used.Bytes.Clear();
        if (used.Bytes.Capacity > KeptBytes)
            used.Bytes.Capacity = KeptBytes;
        lock (door)
            (waiting, used) = (used, waiting);
        return used;
    }
}
