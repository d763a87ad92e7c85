/*
 * Converts between textures and a binary file that starts with a raw Header. After it come either
 * deflated RGBA pixels, largest level first, or one picture in its own format, and the Packed flag
 * tells Read which. Level sizes aren't stored: Read derives them from the header, so writer and
 * reader must agree on the halving.
 */
using System.IO.Compression;
using System.Runtime.InteropServices;
using Engine.Drawing;
using SkiaSharp;

namespace Engine.Assets;

/// <summary>Reads and writes texture files: a header, followed by the compressed pixels of all mip levels.</summary>
public static class TextureFile
{
    public const string Kind = "texture";

    public const int Version = 1;

    /// <summary>
    /// On a little-endian machine the file begins with the bytes T, E, X, 1. Raising Version
    /// changes the mark, so Read rejects older files.
    /// </summary>
    const int Mark = 'T' | 'E' << 8 | 'X' << 16 | Version << 24;

    /// <summary>
    /// Keeps the largest level at 16384 * 16384 * 4 = 2^30 bytes, which fits an int. Halving that
    /// side down to 1 gives 15 levels, the limit in Read.
    /// </summary>
    const int LargestSide = 16384;

    /// <summary>
    /// Copied to and from the file as 20 bytes, so the order and types of the fields are the file
    /// format.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    record struct Header(int Mark, int Width, int Height, int Levels, int Use);

    public static byte[] Write(int width, int height, IReadOnlyList<byte[]> levels, TextureUse use)
    {
        using var stream = new MemoryStream();
        stream.Write(MemoryMarshal.AsBytes<Header>([new Header(Mark, width, height, levels.Count, (int)use)]));
        // The inner using must end before ToArray, because disposing the DeflateStream writes its
        // last block. ToArray still works on the MemoryStream that this closes.
        using (var packed = new DeflateStream(stream, CompressionLevel.Optimal))
            foreach (var level in levels)
                packed.Write(level);
        return stream.ToArray();
    }

    /// <summary>Returns the file for an image that stays in its own format, such as JPEG, and is decoded when it is read.</summary>
    public static byte[] WritePacked(int width, int height, ReadOnlySpan<byte> picture) =>
        [.. MemoryMarshal.AsBytes<Header>([new Header(Mark, width, height, 1, (int)TextureUse.Packed)]), .. picture];

    public static Texture Read(Stream stream, string name)
    {
        var header = default(Header);
        stream.ReadExactly(MemoryMarshal.AsBytes(new Span<Header>(ref header)));
        if (header.Mark != Mark)
            throw new InvalidDataException("the file isn't a texture of the current version");
        if (header.Width is < 1 or > LargestSide || header.Height is < 1 or > LargestSide || header.Levels is < 1 or > 15)
            throw new InvalidDataException("the texture file is damaged");
        var texture = new Texture(header.Width, header.Height, name, header.Levels)
        {
            Repeats = ((TextureUse)header.Use).HasFlag(TextureUse.Repeats),
            IsSharp = ((TextureUse)header.Use).HasFlag(TextureUse.Sharp),
        };
        if (((TextureUse)header.Use).HasFlag(TextureUse.Packed))
        {
            texture.Give(Unpack(stream, header), 0);
            return texture;
        }
        using var packed = new DeflateStream(stream, CompressionMode.Decompress);
        for (var level = 0; level < header.Levels; level++)
        {
            // A side never drops below 1: 8 x 2 gives 4 x 1, then 2 x 1.
            var (width, height) = (Math.Max(header.Width >> level, 1), Math.Max(header.Height >> level, 1));
            var pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
            packed.ReadExactly(pixels);
            texture.Give(pixels, level);
        }
        return texture;
    }

    static unsafe byte[] Unpack(Stream stream, in Header header)
    {
        using var codec = SKCodec.Create(stream);
        var info = new SKImageInfo(header.Width, header.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = GC.AllocateUninitializedArray<byte>(info.BytesSize);
        // A null codec, for an unknown format, also differs from Success and so throws.
        fixed (byte* first = pixels)
            if (codec?.GetPixels(info, (nint)first) != SKCodecResult.Success)
                throw new InvalidDataException("the picture is damaged");
        return pixels;
    }
}
