using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// <summary>All people of the crowd except officers, men in front. They should be easy to tell apart, and likeable.</summary>
public class Strangers : PictureTest
{
    const int InRow = 11;

    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        // The camera is so near that everybody is drawn in full detail.
        var people = new DrawnPeople(new CrowdPoses(catalogue));
        ShowGround(size: 200, color: 0xCFC4B8);
        LookFrom(new Vector3(0, 9, -13), new Vector3(0, 0.55f, 2.4f));
        Camera.FieldOfView = 19.5f;
        Graphics.Quality = Graphics.Quality with { Detail = 4 };
        Camera.BeginRendering += _ =>
        {
            people.Clear();
            var place = 0;
            for (var figure = 0; figure < catalogue.Figures.Length; figure++)
                for (var outfit = 0; outfit < catalogue.Figures[figure].Outfits.Length - 1; outfit++, place++)
                    people.Add(new PedestrianSkinComponent { Figure = figure, Outfit = outfit,
                        FirstColor = place * 2 % 96 * catalogue.ColorsOfPerson },
                        new AnimationStateComponent { Share = place * 0.37f % 1, Change = 1 }, new LocalTransform(
                        new Vector3((place % InRow - InRow / 2) * (0.74f + place / InRow * 0.06f), 0, place / InRow * 1.75f),
                        Quaternion.CreateFromYawPitchRoll(MathF.PI + (place % 5 - 2) * 0.12f, 0, 0)));
        };
    }
}
