using Engine.Assets;
using SkiaSharp;

namespace PicturesTests;

/// <summary>
/// Makes the views that are shown while the game starts: PicturesTests --view NAME content/Update/SplashScreen. Each has two layers, so
/// that near things can move faster than far ones.
/// </summary>
static class StartViews
{
    const int Width = 1760, Height = 990;

    /// <summary>A view. Everything nearer than Border, in metres, is in the upper layer.</summary>
    sealed record View(string Name, Daylight Light, Vector3 Eye, Vector3 Target, float Lens, float Border);

    static readonly View[] views =
    [
        new("Bridge", Daylight.Golden, new Vector3(-150, 8, -383), new Vector3(-40, 9, -418), 34, 20),
        new("Park", Daylight.At(8), new Vector3(-100, 7.5f, 262), new Vector3(100, 30, 0), 34, 25),
        new("Night", Daylight.Night, new Vector3(54, 7, -224), new Vector3(49, 10, -100), 34, 13),
    ];

    internal static void Take(string name, string folder)
    {
        var view = views.First(view => view.Name == name);
        Graphics.Quality = Quality.High;
        Stage.Open(Width, Height);
        AssetStore.Open("city", new ContentFolder(PictureTest.BuildContent()));
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        Graphics.Daylight = view.Light;
        camera.FieldOfView = view.Lens;
        camera.Transform.Position = view.Eye;
        camera.Transform.LookAt(view.Target);
        CityPicture.Open(view.Eye);
        Stage.Pass(1);
        camera.Near = view.Border;
        Save(Read(), $"{folder}/{name}_Far.jpg", SKEncodedImageFormat.Jpeg);
        (camera.Near, camera.Far, camera.Clear) = (0.1f, view.Border, ClearFlags.Color);
        camera.Background = Color32.Rgb(0);
        var onBlack = Read();
        camera.Background = Color32.Rgb(0xFFFFFF);
        // Half the size is enough for the near layer, which may be a little soft.
        Save(Cut(onBlack, Read()).Resized(Width / 2, Height / 2), $"{folder}/{name}_Near.webp", SKEncodedImageFormat.Webp);
    }

    static Picture Read()
    {
        Stage.Step();
        return Graphics.Read();
    }

    /// <summary>Returns the camera's picture on a transparent background.</summary>
    internal static Picture CutOut(Camera camera, int width, int height)
    {
        (camera.Clear, camera.Light, camera.Background) = (ClearFlags.Color, Daylight.Studio, Color32.Rgb(0));
        Stage.Step();
        Stage.Step();
        var onBlack = Graphics.Read();
        camera.Background = Color32.Rgb(0xFFFFFF);
        Stage.Step();
        return Cut(onBlack, Graphics.Read()).Resized(width, height);
    }

    /// <summary>Returns the picture with transparency: where the two pictures differ, the background shines through.</summary>
    internal static Picture Cut(Picture onBlack, Picture onWhite)
    {
        var pixels = (byte[])onBlack.Pixels.Clone();
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var seen = 255 - Math.Clamp(onWhite.Pixels[i + 1] - onBlack.Pixels[i + 1], 0, 255);
            for (var channel = i; channel < i + 3; channel++)
                pixels[channel] = (byte)Math.Min(255, seen == 0 ? 0 : onBlack.Pixels[channel] * 255 / seen);
            pixels[i + 3] = (byte)seen;
        }
        return new Picture(onBlack.Width, onBlack.Height, pixels);
    }

    static void Save(Picture picture, string path, SKEncodedImageFormat format)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var image = SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul),
            picture.Pixels);
        using var data = image.Encode(format, 88);
        using var file = File.Create(path);
        data.SaveTo(file);
    }
}
