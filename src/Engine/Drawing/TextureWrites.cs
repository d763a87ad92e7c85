using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// Pixels on their way to textures: collected from all threads, then taken over by the next frame packet.
sealed class TextureWrites
{
    /// Its pixels lie in Bytes from FirstByte on, unless it has its own.
    internal readonly record struct Write(Texture Texture, int X, int Y, int Width, int Height, int Level, int FirstByte,
        byte[]? Own = null);

    /// There from the start, so that no steady frame has to make room. More is given back after a time of loading.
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

    /// Keeps the array itself: nothing of a large picture is copied while others wait at the door.
    internal static void Add(Texture texture, int width, int height, byte[] pixels, int level)
    {
        lock (door)
            waiting.Writes.Add(new Write(texture, 0, 0, width, height, level, 0, pixels));
    }

    /// Takes what has been written up to now, in exchange for a collection that is used up.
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
