/*
 * Sets three item prefabs side by side on the ground and photographs them from one fixed camera
 * while time runs on, so the three pictures differ only in what the treasures' light does in
 * between.
 */
using Engine.Assets;
using PicturesTests.Walking;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>The light that passes over treasures, in three moments: on a covered painting, a diamond and a box of sneakers.</summary>
public class Treasures : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        AssetStore.Open("Content", new ContentFolder(BuildContent()));
        foreach (var (name, x) in new[] { ("Painting", -0.6f), ("Diamond", 0), ("Sneakers", 0.5f) })
            AssetStore.Default.LoadNow($"Items/{name}.prefab").Get<Template>()!.Instantiate(new SceneObject(name).Transform)
                .Transform.Position = new Vector3(x, 0, 0);
        LookFrom(new Vector3(0, 0.6f, 1.2f), new Vector3(0, 0.15f, 0));
    }

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        for (var i = 0; i < 3; i++)
        {
            // 24 steps of 1/60 s make 0.4 s, so the pictures show the scene 0.4, 0.8 and 1.2 s
            // after the first step.
            for (var frame = 0; frame < 24; frame++)
                Stage.Step(1 / 60d);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }
}
