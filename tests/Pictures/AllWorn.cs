/*
 * Measures how many draw calls a fully dressed character costs, near the camera and at level of
 * detail 1. The test opens a small stage, loads the layer and part tables, counts the draw calls
 * of the scene without a body, and then dresses a body from the tables. That first count is
 * subtracted from both later ones, so it must be read before the body is made.
 */
using Engine.Assets;
using Veyra.Config;
using Xunit;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>A person who wears something in every slot, face included.</summary>
public class AllWorn
{
    /// <summary>Number of parts: head, hands, hair, top, bottom, shoes, hat and glasses.</summary>
    const int Most = 8;

    [Theory]
    [InlineData(ConfigEnum.Gender.Male)]
    [InlineData(ConfigEnum.Gender.Female)]
    public void Accessories_need_no_extra_draw_calls_at_a_distance(ConfigEnum.Gender gender)
    {
        Graphics.Quality = Quality.Low with { ShadowMapSize = 0 };
        Stage.Open(320, 180);
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent())).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
        BodyParts.InitPartCfg();
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.SetPose(new Vector3(0, 1, 10), Angles.ToRotation(new Vector3(0, 180, 0)));
        Stage.Run(0.2f);
        var empty = Graphics.Counters.Draws;

        var sex = gender == ConfigEnum.Gender.Male ? "Male" : "FeMale";
        var body = AssetStore.Default.LoadNow($"Prefab/Character/Base/Timeline_Player_{sex}.prefab")
            .Get<Template>()!.Instantiate().Add<BodyPartsMap>();
        body.SetGender(gender);
        // Parts of gender 0 or of the tested gender are grouped by type, and the first of a group
        // is put on.
        foreach (var slot in ConfigLoader.AvatarPartMap.Values.Where(part => part.gender is 0 || part.gender == (int)gender)
            .GroupBy(static part => part.partType))
            body.ChangePart(slot.First().id).Forget();
        Stage.Pass(0.5f);
        // Makes sure that accessories really are worn before they are counted; a beard must be
        // there for a man and missing for a woman.
        Assert.True(body.sourcePartList.ContainsKey(PartType.Earrings)
            && body.sourcePartList.ContainsKey(PartType.Beard) == (gender == ConfigEnum.Gender.Male));
        var near = Graphics.Counters.Draws - empty;
        body.SetLOD(1);
        Stage.Pass(0.5f);
        var far = Graphics.Counters.Draws - empty;
        // The lower bound of 0 keeps a body that has vanished at a distance from passing.
        Assert.True(near > Most && far is > 0 and <= Most, $"{near} draw calls near the camera, {far} at a distance.");
    }
}
