/*
 * Fills a square with a thousand strollers, chosen once in Build and handed to the renderer again
 * whenever the camera begins to render. Their places and turns stay as drawn; only the share of
 * the animation moves on with the time.
 */
using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// <summary>A thousand people who walk about on a square. ./test --time Thousand prints their cost.</summary>
public class Thousand : PictureTest
{
    const int People = 1000;

    DrawnPeople people = null!;

    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        people = new DrawnPeople(new CrowdPoses(catalogue));
        // The fixed seed gives the same crowd in each run, as long as the order of the draws below
        // stays the same.
        var random = new Random(9);
        ShowGround(size: 200, color: 0xCFC4B8);
        LookFrom(new Vector3(0, 4.2f, -6), new Vector3(0, 0, 9));
        Camera.FieldOfView = 50;
        // X lies between -55 and 55, z between -3 and 97, and about one in four stands.
        var crowd = Enumerable.Range(0, People).Select(_ => new Stroller(catalogue.Draw(random),
            new Vector3((random.NextSingle() - 0.5f) * 110, 0, random.NextSingle() * 100 - 3), random.NextSingle() * MathF.Tau,
            random.NextSingle(), random.Next(4) == 0 ? CrowdMove.Stand : CrowdMove.Walk)).ToArray();
        Camera.BeginRendering += _ => Show(crowd);
    }

    void Show(Stroller[] crowd)
    {
        // Without this, each rendering would add another thousand people.
        people.Clear();
        // A cycle lasts one second: a share of 0.7 at 2.5 seconds gives 3.2, and so 0.2. Different
        // shares keep people out of step.
        foreach (var (skin, place, turn, share, move) in crowd)
            people.Add(skin, new AnimationStateComponent { Move = move, Share = (share + (float)Time.Now) % 1, Change = 1 },
                new LocalTransform(place, Quaternion.CreateFromYawPitchRoll(turn, 0, 0)));
    }

    readonly record struct Stroller(PedestrianSkinComponent Skin, Vector3 Place, float Turn, float Share, CrowdMove Move);
}
