using Engine.Assets;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.World.Vehicles;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// Makes the pictures of vehicles for shops and lists: PicturesTests --vehicles content/UI/Vehicles. Run it when a vehicle is new or looks
/// different. Besides its photo, a vehicle has two that show only what its first and its second colour paint, for the interface to tint.
/// </summary>
static class VehiclePhotos
{
    const int Width = 512, Height = 288;

    /// <summary>Colours of vehicles that nobody can paint. All others are photographed without paint.</summary>
    static readonly Dictionary<string, string> liveries = new() { ["Taxi"] = "#F2B632", ["Police"] = "#1F2C44" };

    internal static void Take(string folder)
    {
        Graphics.Quality = Quality.High;
        Stage.Open(2 * Width, 2 * Height);
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent(takesPictures: true)))
            .LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        Directory.CreateDirectory(folder);
        foreach (var row in ConfigLoader.VehicleBaseMap.Values.DistinctBy(static row => row.imageResources))
            Take(folder, row.prefab);
    }

    static void Take(string folder, string template)
    {
        var body = AssetStore.Default.LoadNow(template).Get<Template>()!.Instantiate();
        body.Transform.SetPose(default, Angles.ToRotation(new Vector3(0, 40, 0)));
        Paint(body, VehiclePaint.None);
        Stage.Run(0.3f);
        var renderers = new List<MeshRenderer>();
        body.GetAllInChildren(renderers);
        var box = renderers.Where(static shown => shown is { IsEnabled: true, Mesh: not null })
            .Aggregate(Bounds.Empty, static (all, shown) => all.With(shown.WorldBounds));
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FlatHeight = MathF.Max(box.Size.Y * 1.25f, box.Size.X * 1.1f * Height / Width);
        camera.Transform.Position = box.Center + Vector3.Normalize(new Vector3(0, 0.22f, 1)) * 40;
        camera.Transform.LookAt(box.Center);
        var name = Path.GetFileNameWithoutExtension(template);
        var unpainted = See(VehiclePaint.None);
        Save(liveries.TryGetValue(name, out var livery) ? See(VehiclePaint.Of(VehiclePaint.Parse(livery))) : unpainted, "");
        Save(Difference(unpainted, See(new VehiclePaint(Color.Black, Color.Black, Color.White))), "First");
        Save(Difference(unpainted, See(new VehiclePaint(Color.White, Color.Black, Color.Black))), "Second");
        body.DestroyNow();
        camera.Object.DestroyNow();

        Picture See(VehiclePaint paint)
        {
            Paint(body, paint);
            return StartViews.CutOut(camera, Width, Height);
        }

        void Save(Picture photo, string layer) => PartPhotos.Save(photo, Path.Combine(folder, $"{name}{layer}.webp"));
    }

    static void Paint(SceneObject body, VehiclePaint paint)
    {
        foreach (var level in body.Get<VehicleMonoConfigHolder>()?.BodyLods ?? [])
            foreach (var renderer in level.renderers)
            {
                renderer.IsEnabled = ReferenceEquals(level, body.Get<VehicleMonoConfigHolder>()!.BodyLods[0]);
                renderer.Palette = paint.ToPalette();
            }
    }

    /// <summary>Returns the bright picture, transparent where the dark one is equally bright.</summary>
    internal static Picture Difference(Picture bright, Picture dark)
    {
        var pixels = (byte[])bright.Pixels.Clone();
        for (var i = 0; i < pixels.Length; i += 4)
        {
            pixels[i + 3] = (byte)(pixels[i + 3] * (1 - Math.Min(LightOf(dark) / LightOf(bright), 1)));

            // Light is about the square of a pixel's value.
            float LightOf(Picture picture) =>
                MathF.Pow(picture.Pixels[i] + picture.Pixels[i + 1] + picture.Pixels[i + 2] + 1, 2);
        }
        return new Picture(bright.Width, bright.Height, pixels);
    }
}
