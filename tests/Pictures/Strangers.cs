using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// People of the crowd from near to far: in front those who stand, walk, run, talk and sit, behind them many at once.
public class Strangers : PictureTest
{
    DrawnPeople people = null!;

    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        people = new DrawnPeople(catalogue, new CrowdPoses(catalogue));
        var random = new Random(5);
        ShowGround(size: 200, color: 0xB9B2A6);
        LookFrom(new Vector3(0, 1.9f, -3.6f), new Vector3(0, 0.9f, 3));
        Camera.FieldOfView = 50;
        var crowd = Enumerable.Range(0, 200).Select(i => (Skin: catalogue.Draw(random), Share: random.NextSingle())).ToArray();
        Camera.BeginRendering += _ => Show(crowd);
    }

    void Show((PedestrianSkinComponent Skin, float Share)[] crowd)
    {
        people.Clear();
        for (var i = 0; i < crowd.Length; i++)
        {
            var row = i / 5;
            var turned = Quaternion.CreateFromYawPitchRoll(row == 0 ? MathF.PI - 0.5f + i * 0.25f : i * 1.3f, 0, 0);
            people.Add(crowd[i].Skin, new AnimationStateComponent { Move = (CrowdMove)(i % 5), Share = crowd[i].Share, Change = 1 },
                new LocalTransform(new Vector3((i % 5 - 2) * (1.1f + row * 0.22f), 0, row * 2.1f), turned));
        }
    }
}
