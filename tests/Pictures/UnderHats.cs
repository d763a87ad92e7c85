using Engine.Assets;
using PicturesTests.Walking;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>All haircuts under a cap and under a woolly hat. No hair pokes through them.</summary>
public class UnderHats : PictureTest
{
    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent())).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        (Camera.Clear, Camera.Background, Camera.Light) = (ClearFlags.Color, Color32.Rgb(0x7F9C9A), Daylight.Studio);
        Camera.FieldOfView = 20;
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        foreach (var (hat, eye) in new[] { (13101, new Vector3(.7f, .1f, 1.35f)), (13106, new Vector3(1.1f, .25f, -1.05f)) })
            foreach (var hair in ConfigLoader.AvatarPartMap.Values.Where(static part => part is { partType: PartType.HairStyle,
                gender: 1 }))
            {
                var holder = new SceneObject("somebody");
                AssetStore.Default.LoadNow("Prefab/Character/Base/Timeline_Player_Male.prefab")
                    .Get<Template>()!.Instantiate(holder.Transform);
                var body = holder.Add<BodyPartsMap>();
                body.SetGender(ConfigEnum.Gender.Male);
                foreach (var part in new[] { hair.id, hat, 14111, 22002, 23005 })
                    body.ChangePart(part).Forget();
                Stage.Pass(0.6f);
                LookFrom(eye + new Vector3(0, 1.56f, 0), new Vector3(0, 1.56f, 0));
                Stage.Step();
                Stage.Step();
                pictures.Add(Graphics.Read().Resized(455, 256).Middle(256));
                holder.DestroyNow();
            }
        return Sheet.Of(pictures, pictures.Count / 2);
    }
}
