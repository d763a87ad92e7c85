using Engine.Assets;

namespace PicturesTests;

/// The garage of the house by the sea, with two of its four places taken.
public class HomeGarage : PictureTest
{
    protected override void Build()
    {
        var store = AssetStore.Open("garage", new ContentFolder(BuildContent()));
        store.LoadNow("Scene/Villa/Prefab/Villa.prefab").Get<Template>()!.Instantiate();
        foreach (var (car, x) in new[] { ("Saloon", -25.6f), ("Sports", -18.8f) })
            new SceneObject(car) { Transform = { Position = new Vector3(x, 0, 0.4f) } }.Add<MeshRenderer>().Mesh =
                store.LoadNow($"City/Vehicles/{car}/Shown.mesh").Get<Mesh>()!;
        Graphics.Daylight = Daylight.Noon;
        Camera.FieldOfView = 66;
        LookFrom(new Vector3(-13, 1.9f, -3.2f), new Vector3(-21.5f, 0.7f, 0.9f));
    }
}
