using SkiaSharp;

namespace Engine.Interface;

/// The one surface on which everything is painted before it goes to the atlas.
static class Easel
{
    static readonly SKBitmap bitmap = new(new SKImageInfo(Atlas.LargestTile, Atlas.LargestTile, SKColorType.Rgba8888, SKAlphaType.Premul));
    static readonly SKCanvas canvas = new(bitmap);

    /// A canvas for a tile of this size, empty, in pixels.
    internal static SKCanvas Begin(int width, int height)
    {
        canvas.RestoreToCount(1);
        canvas.Save();
        canvas.ClipRect(new SKRect(0, 0, width, height));
        canvas.Clear(SKColors.Transparent);
        return canvas;
    }

    internal static void End(Tile tile) =>
        tile.Texture.Write(tile.X, tile.Y, tile.Width, tile.Height, bitmap.GetPixelSpan(), bitmap.RowBytes);
}
