using Engine.Assets;
using SkiaSharp;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// Makes the icons of looks and clothes for the wardrobe: PicturesTests --photos content/UI/Parts. Run it when a part is new or looks
/// different. Kinds of parts behind the folder, such as NewNose, limit it to these. Besides its photo, a part has one that shows only the
/// skin, for the interface to tint.
/// </summary>
static class PartPhotos
{
    const int Size = 256;

    /// <summary>
    /// Visible height in metres for each part of the head, and the height of the picture's middle above that of the head.
    /// </summary>
    static readonly Dictionary<PartType, (float Height, float Middle)> closeness = new()
    {
        [PartType.NewEye] = (.135f, -.006f), [PartType.NewEyeBrow] = (.145f, .010f), [PartType.NewNose] = (.105f, -.026f),
        [PartType.NewMouth] = (.115f, -.060f), [PartType.Beard] = (.25f, -.060f), [PartType.Earrings] = (.13f, -.040f),
        [PartType.Glasses] = (.25f, -.005f), [PartType.NewTop] = (.27f, .030f),
    };

    static readonly Dictionary<PartType, string> usualFace = new()
    {
        [PartType.NewTop] = "Even", [PartType.NewBottom] = "Even", [PartType.NewEye] = "Round", [PartType.NewEyeBrow] = "Soft",
        [PartType.NewNose] = "Button", [PartType.NewMouth] = "Smile",
    };

    internal static void Take(string folder, string[] kinds)
    {
        Graphics.Quality = Quality.High;
        Stage.Open(2 * Size, 2 * Size);
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent(takesPictures: true)))
            .LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        Directory.CreateDirectory(folder);
        foreach (var part in ConfigLoader.AvatarPartMap.Values)
            if (part.model != "" && part.icon != "" && (kinds.Length == 0 || kinds.Contains($"{part.partType}")))
                Take(part, Path.Combine(folder, Path.GetFileNameWithoutExtension(part.icon)));
    }

    static void Take(AvatarPart part, string path)
    {
        var isMan = part.gender != 2;
        var holder = new SceneObject("model");
        AssetStore.Default.LoadNow($"Prefab/Character/Base/Timeline_Player_{(isMan ? "Male" : "FeMale")}.prefab").Get<Template>()!
            .Instantiate(holder.Transform);
        var body = holder.Add<BodyPartsMap>();
        body.SetGender(isMan ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        var isOnHead = part.partType is not (PartType.Top or PartType.Bottom or PartType.Shoes);
        var worn = new List<int> { part.id, isMan ? 22002 : 22001, 23003 };
        if (isOnHead)
            foreach (var (slot, name) in usualFace)
                if (slot != part.partType)
                    worn.Add(ConfigLoader.AvatarPartMap.Values.First(other => other.partType == slot && other.gender == part.gender
                        && other.model.Contains(name, StringComparison.Ordinal)).id);
        // A knot of hair leaves the ears free.
        if (part.partType == PartType.Earrings)
            worn.Add(isMan ? 5103 : 5203);
        // Cropped hair shows the upper edge of the forehead.
        if (part.partType == PartType.NewTop)
            worn.Add(isMan ? 5104 : 5204);
        foreach (var id in worn)
            body.ChangePart(id).Forget();
        Stage.Run(0.3f);
        foreach (var (slot, piece) in body.PartObjMap)
            if (piece.Name.EndsWith("Piece", StringComparison.Ordinal))
                piece.IsActive = slot == part.partType || isOnHead && slot is PartType.Head
                    || isOnHead && slot == PartType.HairStyle && part.partType != PartType.Headwear;

        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        var (middle, turn) = Frame(part, body, camera);
        var direction = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(-6, turn, 0)));
        camera.Transform.Position = middle + direction * 3;
        camera.Transform.LookAt(middle);
        Save(StartViews.CutOut(camera, Size, Size), $"{path}.webp");
        const byte light = PartPicture.PhotographedSkin;
        Save(VehiclePhotos.Difference(See(new Color32(light, light, light)), See(new Color32(0, 0, 0))), $"{path}Skin.webp");
        holder.DestroyNow();
        camera.Object.DestroyNow();

        Picture See(Color32 skin)
        {
            var renderers = new List<MeshRenderer>();
            holder.GetAllInChildren(renderers);
            foreach (var renderer in renderers)
                if (renderer.Palette.Length > 0)
                    renderer.Palette = [skin, .. renderer.Palette[1..]];
            return StartViews.CutOut(camera, Size, Size);
        }
    }

    /// <summary>
    /// Returns the picture's middle and the turn of the body. Parts of the head have a fixed scale; clothes fill the picture.
    /// </summary>
    static (Vector3 Middle, float Turn) Frame(AvatarPart part, BodyPartsMap body, Camera camera)
    {
        if (part.partType is PartType.Top or PartType.Bottom or PartType.Shoes)
        {
            var box = body.PartObjMap[part.partType].Get<MeshRenderer>()!.Mesh!.Data.Bounds;
            camera.FlatHeight = MathF.Max(box.Size.X, box.Size.Y) * (part.partType == PartType.Shoes ? 1.35f : 1.1f);
            return (box.Center, part.partType == PartType.Shoes ? 38 : 12);
        }
        var (height, above) = closeness.GetValueOrDefault(part.partType,
            (.36f, part.partType is PartType.HairStyle or PartType.Headwear ? .01f : -.01f));
        camera.FlatHeight = height;
        var head = body.Transform.FindDeep("Head")!.Position + new Vector3(0, .132f + above, .012f);
        return part.partType switch
        {
            PartType.Earrings => (head + new Vector3(.10f, 0, 0), 62),
            PartType.NewNose => (head + new Vector3(0, 0, .105f), 92),
            PartType.HairStyle => (head, 46),
            PartType.NewTop or PartType.NewEye or PartType.NewEyeBrow or PartType.NewMouth => (head, 0),
            _ => (head, 16),
        };
    }

    internal static void Save(Picture picture, string path)
    {
        using var image = SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul),
            picture.Pixels);
        using var data = image.Encode(SKEncodedImageFormat.Webp, 82);
        using var file = File.Create(path);
        data.SaveTo(file);
    }
}
