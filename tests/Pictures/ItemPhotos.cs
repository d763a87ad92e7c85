using Engine.Assets;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>Makes the icons of items: PicturesTests --goods content/UI/Goods. Run it when an item is new or looks different.</summary>
static class ItemPhotos
{
    const int Size = 192;

    internal static void Take(string folder)
    {
        Graphics.Quality = Quality.High;
        Stage.Open(2 * Size, 2 * Size);
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent())).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        var flags = Veyra.Base.Authored.FlagData.Init();
        while (!flags.IsCompleted)
            Stage.Step();
        Directory.CreateDirectory(folder);
        foreach (var item in ConfigLoader.ItemMap.Values)
            if (item.icon.StartsWith("UI/Goods/", StringComparison.Ordinal)
                && Veyra.Base.Authored.FlagData.PrefabDB.TryGetValue(ConfigLoader.ItemBaseMap[item.id].unitAssetFlag, out var model))
                PartPhotos.Save(Photograph(model, item.itemType == ConfigEnum.ItemType.Weapon),
                    Path.Combine(folder, Path.GetFileName(item.icon)));
    }

    static Picture Photograph(string model, bool isWeapon)
    {
        var thing = AssetStore.Default.LoadNow(model).Get<Template>()!.Instantiate(new SceneObject("model").Transform);
        // Weapons lie across the picture with the grip at the bottom.
        if (isWeapon)
            thing.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2) * thing.Transform.Rotation;
        Stage.Run(0.1f);
        var parts = new List<MeshRenderer>();
        thing.GetAllInChildren(parts);
        var bounds = parts.Select(static part => part.WorldBounds).Aggregate(static (all, part) => all.With(part));
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        // Flat items are seen from above.
        var isFlat = bounds.Size.Y < 0.3f * MathF.Max(bounds.Size.X, bounds.Size.Z);
        var angles = isWeapon ? new Vector3(-65, 0, 0) : new Vector3(isFlat ? -48 : -20, 24, 0);
        var direction = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(angles));
        camera.FlatHeight = bounds.Size.Length() * (isFlat ? 0.95f : 1.02f);
        camera.Transform.Position = bounds.Center + direction * 3;
        camera.Transform.LookAt(bounds.Center);
        var photo = StartViews.CutOut(camera, Size, Size);
        thing.DestroyNow();
        camera.Object.DestroyNow();
        return photo;
    }
}
