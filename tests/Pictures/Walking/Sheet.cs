using Engine.Drawing;

namespace PicturesTests.Walking;

/// <summary>Joins pictures of the same size to one, row by row.</summary>
static class Sheet
{
    internal static Picture Of(IReadOnlyList<Picture> pictures, int columns)
    {
        var (width, height) = (pictures[0].Width, pictures[0].Height);
        var rows = (pictures.Count + columns - 1) / columns;
        var pixels = new byte[width * columns * height * rows * 4];
        // Fills the places without a picture, too: half-transparent edges would change when the sheet is saved.
        for (var i = 3; i < pixels.Length; i += 4)
            pixels[i] = 255;
        for (var i = 0; i < pictures.Count; i++)
            for (var y = 0; y < height; y++)
                pictures[i].Pixels.AsSpan(y * width * 4, width * 4)
                    .CopyTo(pixels.AsSpan((((i / columns * height) + y) * columns + i % columns) * width * 4));
        return new Picture(width * columns, height * rows, pixels);
    }

    /// <summary>Cuts the middle out of a wide picture.</summary>
    internal static Picture Middle(this Picture picture, int width)
    {
        var pixels = new byte[width * picture.Height * 4];
        for (var y = 0; y < picture.Height; y++)
            picture.Pixels.AsSpan((y * picture.Width + (picture.Width - width) / 2) * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        return new Picture(width, picture.Height, pixels);
    }
}
