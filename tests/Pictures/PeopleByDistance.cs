using Engine.Assets;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>A man and a woman in each of the three levels of detail. Arms and clothes stay closed in the simplest one.</summary>
public class PeopleByDistance : PictureTest
{
    static readonly (string Sex, ConfigEnum.Gender Gender, int[] Parts)[] people =
    [
        ("Male", ConfigEnum.Gender.Male, [5101, 13101, 14111, 22002, 23005]), ("FeMale", ConfigEnum.Gender.Female, [14222, 15214, 22005]),
    ];

    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent())).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        (Camera.Clear, Camera.Background, Camera.Light) = (ClearFlags.Color, Color32.Rgb(0x7F9C9A), Daylight.Studio);
        Camera.FieldOfView = 14;
        LookFrom(new Vector3(0, 1.2f, 20), new Vector3(0, 0.9f, 0));
    }

    protected override Picture Take()
    {
        for (var i = 0; i < 6; i++)
        {
            var (sex, gender, parts) = people[i % 2];
            var holder = new SceneObject("somebody");
            holder.Transform.Position = new Vector3(3.2f - i * 1.3f, 0, 0);
            var body = AssetStore.Default.LoadNow($"Prefab/Character/Base/Timeline_Player_{sex}.prefab")
                .Get<Template>()!.Instantiate(holder.Transform).Add<BodyPartsMap>();
            body.SetGender(gender);
            foreach (var part in parts)
                body.ChangePart(part).Forget();
            Stage.Pass(0.6f);
            body.SetLOD(i / 2);
        }
        Stage.Pass(0.6f);
        return Graphics.Read();
    }
}
