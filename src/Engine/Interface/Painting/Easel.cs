using SkiaSharp;

namespace Engine.Interface;

/// <summary>The bitmap on which everything is painted before it is copied to the atlas.</summary>
static class Easel
{
    static readonly SKBitmap bitmap = new(new SKImageInfo(Atlas.LargestTile, Atlas.LargestTile, SKColorType.Rgba8888, SKAlphaType.Premul));
    static readonly SKCanvas canvas = new(bitmap);

    /// <summary>Returns an empty canvas of this size in pixels.</summary>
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
