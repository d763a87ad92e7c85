using Engine.Assets;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.World.Vehicles;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// Makes the pictures of vehicles for shops and lists: PicturesTests --vehicles content/UI/Vehicles. Run it when a vehicle is new or looks
/// different.
/// </summary>
static class VehiclePhotos
{
    const int Width = 512, Height = 288;

    static readonly Dictionary<string, int> paints = new()
    {
        ["Saloon"] = 0x2F6F8F, ["Compact"] = 0x3FA7A0, ["Taxi"] = 0xF2B632, ["Police"] = 0x1F2C44,
        ["Sports"] = 0xE8573F, ["Pickup"] = 0x4F8A6A,
    };

    internal static void Take(string folder)
    {
        Graphics.Quality = Quality.High;
        Stage.Open(2 * Width, 2 * Height);
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent(takesPictures: true)))
            .LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        Directory.CreateDirectory(folder);
        foreach (var row in ConfigLoader.VehicleBaseMap.Values)
        {
            var name = Path.GetFileNameWithoutExtension(row.prefab);
            PartPhotos.Save(Take(row.prefab, paints.GetValueOrDefault(name, 0xFFFFFF)), Path.Combine(folder, $"{name}.webp"));
        }
    }

    static Picture Take(string template, int paint)
    {
        var body = AssetStore.Default.LoadNow(template).Get<Template>()!.Instantiate();
        var look = body.Get<VehicleMonoConfigHolder>();
        if (look is { BodyLods.Length: > 0 })
            foreach (var level in look.BodyLods)
                foreach (var renderer in level.renderers)
                {
                    renderer.IsEnabled = ReferenceEquals(level, look.BodyLods[0]);
                    renderer.Palette =
                        [Color32.Rgb(paint), new Color32(255, 255, 255), .. Enumerable.Repeat(new Color32(210, 210, 210), 5)];
                }
        body.Transform.SetPose(default, Angles.ToRotation(new Vector3(0, 40, 0)));
        Stage.Run(0.3f);
        var renderers = new List<MeshRenderer>();
        body.GetAllInChildren(renderers);
        var box = renderers.Where(static shown => shown is { IsEnabled: true, Mesh: not null })
            .Aggregate(Bounds.Empty, static (all, shown) => all.With(shown.WorldBounds));
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FlatHeight = MathF.Max(box.Size.Y * 1.25f, box.Size.X * 1.1f * Height / Width);
        camera.Transform.Position = box.Center + Vector3.Normalize(new Vector3(0, 0.22f, 1)) * 40;
        camera.Transform.LookAt(box.Center);
        var photo = StartViews.CutOut(camera, Width, Height);
        body.DestroyNow();
        camera.Object.DestroyNow();
        return photo;
    }
}
