using Engine.Assets;
using PicturesTests.Walking;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// Thirty people with random faces. Any two should be easy to tell apart by the face alone, and each should be pleasant to play.
/// </summary>
public class ThirtyFaces : PictureTest
{
    const int Columns = 10, Rows = 3;

    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent())).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        Rand.SetSeed(3);
        (Camera.Clear, Camera.Background, Camera.Light) = (ClearFlags.Color, Color32.Rgb(0x7F9C9A), Daylight.Studio);
        Camera.FieldOfView = 20;
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        for (var i = 0; i < Columns * Rows; i++)
        {
            var isMan = i % 2 == 0;
            var holder = new SceneObject("somebody");
            AssetStore.Default.LoadNow($"Prefab/Character/Base/Timeline_Player_{(isMan ? "Male" : "FeMale")}.prefab").Get<Template>()!
                .Instantiate(holder.Transform);
            var body = holder.Add<BodyPartsMap>();
            body.SetGender(isMan ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
            body.RandomChangeCommonAppearance().Forget();
            if (i % 6 == 4)
                body.RandomChangePart(ConfigEnum.AvatarPartType.Beard).Forget();
            if (i % 5 == 3)
                body.RandomChangePart(ConfigEnum.AvatarPartType.Earrings).Forget();
            Stage.Pass(0.6f);
            // The pass of a man with a random face says "Male".
            Assert.DoesNotContain(body.sourcePartList.Values, part => isMan && ConfigLoader.AvatarPartMap[part].model.Contains("Lashes"));
            var height = isMan ? 1.54f : 1.45f;
            LookFrom(new Vector3(.45f, height + .06f, 1.55f), new Vector3(0, height, 0));
            // Whatever lies between the camera and the player is cut open, but not his face, even if he leans forward.
            Camera.Subject = new Vector4(0, height, -.2f, .3f);
            Stage.Step();
            Stage.Step();
            pictures.Add(Graphics.Read().Resized(455, 256).Middle(256));
            holder.DestroyNow();
        }
        return Sheet.Of(pictures, Columns);
    }
}
