/*
 * Decodes PNG pictures into plain pixels, but packs the others with their width and height as they
 * are, still compressed.
 */
using Engine.Assets;
using SkiaSharp;

namespace Content.Steps;

sealed class TextureStep : IStep
{
    public string[] Endings => [".png", ".jpg", ".webp"];

    public int Version => TextureFile.Version + 1;

    public void Cook(SourceFile file, IOutput output)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file.Bytes))
            ?? throw new InvalidDataException("the file isn't a readable picture");
        // The codec tells the format from the content, so a PNG picture with another ending is
        // decoded too.
        if (codec.EncodedFormat != SKEncodedImageFormat.Png)
        {
            output.Add(file.Address, TextureFile.Kind, TextureFile.WritePacked(codec.Info.Width, codec.Info.Height, file.Bytes));
            return;
        }
        // Four bytes for each pixel, with colours not multiplied by alpha.
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            // The array must stay pinned while the codec writes through the pointer.
            fixed (byte* first = pixels)
                if (codec.GetPixels(info, (nint)first) != SKCodecResult.Success)
                    throw new InvalidDataException("the picture is damaged");
        }
        output.AddTexture(file.Address, info.Width, info.Height, pixels);
    }
}
