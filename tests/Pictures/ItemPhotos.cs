using Engine.Animation;
using Engine.Assets;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// Makes the icons of items: PicturesTests --goods content/UI/Goods. Run it when an item is new or looks different. Numbers of items behind
/// the folder limit it to these. A gun has another photo for each combination of parts that fit it.
/// </summary>
static class ItemPhotos
{
    const int Size = 192;

    /// <summary>Size of a weapon's photo, which also fills the weapon's own page.</summary>
    const int WeaponSize = 768;

    internal static void Take(string folder, string[] items)
    {
        Graphics.Quality = Quality.High;
        Stage.Open(2 * WeaponSize, 2 * WeaponSize);
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent(takesPictures: true)))
            .LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        var flags = Veyra.Base.Authored.FlagData.Init();
        while (!flags.IsCompleted)
            Stage.Step();
        Directory.CreateDirectory(folder);
        foreach (var item in ConfigLoader.ItemMap.Values)
            if (item.icon.StartsWith("UI/Goods/", StringComparison.Ordinal) && (items.Length == 0 || items.Contains($"{item.id}"))
                && Veyra.Base.Authored.FlagData.PrefabDB.TryGetValue(ConfigLoader.ItemBaseMap[item.id].unitAssetFlag, out var model))
                foreach (var fitted in FittedTo(item.id))
                    PartPhotos.Save(Photograph(model, item.itemType == ConfigEnum.ItemType.Weapon, item.id, fitted),
                        Path.Combine(folder, Path.GetFileName(GunParts.PhotoOf(item.icon, fitted))));
    }

    /// <summary>Returns all combinations of scopes, silencers and the like that fit an item. The first one is empty.</summary>
    static IEnumerable<GunAppendix[]> FittedTo(int item)
    {
        var guns = BodyOf(item)?.adaptableWeaponList ?? [];
        var parts = ConfigLoader.GunAppendixMap.Values.Where(part => part.appendixType != ConfigEnum.GunAppendixPartType.Body
            && part.adaptableWeaponList.Intersect(guns).Any()).GroupBy(static part => part.appendixType);
        return parts.Aggregate((IEnumerable<GunAppendix[]>)[[]], static (known, kind) =>
            [.. known, .. known.SelectMany(_ => kind, static (others, part) => (GunAppendix[])[.. others, part])]);
    }

    static GunAppendix? BodyOf(int item) => ConfigLoader.GunAppendixMap.Values.FirstOrDefault(
        part => part.itemId == item && part.appendixType == ConfigEnum.GunAppendixPartType.Body);

    static Picture Photograph(string model, bool isWeapon, int item, GunAppendix[] fitted)
    {
        var thing = AssetStore.Default.LoadNow(model).Get<Template>()!.Instantiate(new SceneObject("model").Transform);
        foreach (var part in fitted)
            Attach(part, BodyOf(item)!, thing);
        // Weapons lie across the picture with the grip at the bottom.
        if (isWeapon)
            thing.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2) * thing.Transform.Rotation;
        Stage.Run(0.1f);
        // A fan is shown open.
        var opening = Path.ChangeExtension(model, null) + "Open.asset";
        if (AssetStore.Default.Has(opening))
        {
            thing.Get<LayerPlayer>()!.Play(AssetStore.Default.LoadNow(opening).Get<Transition>()!);
            Animations.Evaluate(1);
        }
        var parts = new List<MeshRenderer>();
        thing.GetAllInChildren(parts);
        var bounds = Around(parts);
        // Other things lie across the picture, too.
        if (!isWeapon && bounds.Size.Z > 1.3f * bounds.Size.X)
        {
            thing.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2) * thing.Transform.Rotation;
            bounds = Around(parts);
        }
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        // Flat items are seen from above.
        var isFlat = bounds.Size.Y < 0.3f * MathF.Max(bounds.Size.X, bounds.Size.Z);
        var angles = isWeapon ? new Vector3(-65, 0, 0) : new Vector3(isFlat ? -48 : -20, 24, 0);
        var direction = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(angles));
        camera.FlatHeight = bounds.Size.Length() * (isFlat ? 0.95f : 1.02f);
        camera.Transform.Position = bounds.Center + direction * 3;
        camera.Transform.LookAt(bounds.Center);
        if (isWeapon)
            Fill(camera, parts);
        var photo = StartViews.CutOut(camera, isWeapon ? WeaponSize : Size, isWeapon ? WeaponSize : Size);
        thing.DestroyNow();
        camera.Object.DestroyNow();
        return photo;
    }

    /// <summary>Attaches a part to a gun that lies on the ground, at the same point as to the gun in a hand.</summary>
    static void Attach(GunAppendix part, GunAppendix body, SceneObject gun)
    {
        var held = AssetStore.Default.LoadNow(body.model).Get<Template>()!.Instantiate(new SceneObject("held").Transform);
        var point = held.Transform.FindDeep(WeaponAccessoryComp.PointOf(part.appendixType))!;
        var model = AssetStore.Default.LoadNow(part.model).Get<Template>()!.Instantiate(gun.GetInChildren<MeshRenderer>()!.Transform);
        model.Transform.SetLocalPose(point.LocalPosition, point.LocalRotation);
        held.DestroyNow();
    }

    static Bounds Around(List<MeshRenderer> parts) =>
        parts.Select(static part => part.WorldBounds).Aggregate(static (all, part) => all.With(part));

    /// <summary>
    /// Lets a weapon fill the width of the picture, but at most the middle half of its height, because screens with wide pictures show only
    /// that half.
    /// </summary>
    static void Fill(Camera camera, List<MeshRenderer> parts)
    {
        var (right, up) = (camera.Transform.Right, camera.Transform.Up);
        var places = parts.SelectMany(static part => part.Mesh!.Data.Vertices
            .Select(vertex => Vector3.Transform(vertex.Position, part.Transform.World))).ToArray();
        var (left, end) = (places.Min(place => Vector3.Dot(place, right)), places.Max(place => Vector3.Dot(place, right)));
        var (low, high) = (places.Min(place => Vector3.Dot(place, up)), places.Max(place => Vector3.Dot(place, up)));
        var from = camera.Transform.Position;
        camera.Transform.Position += right * ((left + end) / 2 - Vector3.Dot(from, right))
            + up * ((low + high) / 2 - Vector3.Dot(from, up));
        camera.FlatHeight = 1.06f * MathF.Max(end - left, 2 * (high - low));
    }
}
