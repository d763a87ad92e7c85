using Engine.Assets;
using Veyra.Config;

namespace PicturesTests;

/// <summary>Base of pictures of players' characters in given hair and clothes, before a plain background.</summary>
public abstract class DressedPicture : PictureTest
{
    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent())).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        (Camera.Clear, Camera.Background, Camera.Light) = (ClearFlags.Color, Color32.Rgb(0x7F9C9A), Daylight.Studio);
    }

    /// <summary>Adds a character and waits until all of its parts, given by their ids in the tables, are loaded.</summary>
    protected static BodyPartsMap Dress(ConfigEnum.Gender gender, Vector3 place, IEnumerable<int> parts)
    {
        var holder = new Engine.SceneObject("somebody");
        holder.Transform.Position = place;
        AssetStore.Default.LoadNow($"Prefab/Character/Base/Timeline_Player_{(gender == ConfigEnum.Gender.Male ? "Male" : "FeMale")}.prefab")
            .Get<Template>()!.Instantiate(holder.Transform);
        var body = holder.Add<BodyPartsMap>();
        body.SetGender(gender);
        foreach (var part in parts)
            body.ChangePart(part).Forget();
        Stage.Pass(0.6f);
        return body;
    }
}
