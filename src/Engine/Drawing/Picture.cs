using SkiaSharp;

namespace Engine.Drawing;

/// <summary>An RGBA picture in main memory, stored in rows from top to bottom.</summary>
public sealed record Picture(int Width, int Height, byte[] Pixels)
{
    public static Picture Load(string path)
    {
        using var decoded = SKBitmap.Decode(path) ?? throw new InvalidDataException($"{path} is not a readable picture.");
        using var bitmap = decoded.Copy(SKColorType.Rgba8888);
        return new Picture(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray());
    }

    /// <summary>Saves a PNG file, or a JPEG file if the path ends in ".jpg". Creates the folder if it is missing.</summary>
    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var image = SKImage.FromPixelCopy(Info, Pixels);
        using var data = path.EndsWith(".jpg") ? image.Encode(SKEncodedImageFormat.Jpeg, 84) : image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        data.SaveTo(file);
    }

    public Picture Resized(int width, int height)
    {
        using var image = SKImage.FromPixelCopy(Info, Pixels);
        using var bitmap = new SKBitmap(Info with { Width = width, Height = height });
        using var pixels = bitmap.PeekPixels();
        image.ScalePixels(pixels, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return new Picture(width, height, bitmap.GetPixelSpan().ToArray());
    }

    SKImageInfo Info => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
}
