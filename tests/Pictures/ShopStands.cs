using Engine.Assets;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>Places to buy at other than counters: a machine, an empty shelf, a wall for weapons, and a first-aid cabinet.</summary>
public class ShopStands : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        AssetStore.Open("Content", new ContentFolder(BuildContent()));
        foreach (var (name, x) in new[] { ("VendingMachine", -3.2f), ("MarketShelf", -1.2f), ("GunWall", 1.9f), ("FirstAid", 4.2f) })
            AssetStore.Default.LoadNow($"Things/{name}.prefab").Get<Template>()!.Instantiate(new SceneObject(name).Transform)
                .Transform.Position = new Vector3(x, 0, 0);
        LookFrom(new Vector3(0.6f, 1.7f, 5), new Vector3(0.6f, 1.1f, 0));
    }
}
