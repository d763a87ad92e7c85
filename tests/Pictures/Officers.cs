/*
 * Draws a row of people from the crowd's catalogue, five moves for each figure, to picture the
 * officers' poses. Build loads the catalogue and sets the view once; the handler of BeginRendering
 * then fills DrawnPeople anew for each rendering.
 */
using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// <summary>Officers who aim, run with the gun raised, reload, fall, and stand.</summary>
public class Officers : PictureTest
{
    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        var people = new DrawnPeople(new CrowdPoses(catalogue));
        ShowGround(size: 200, color: 0xCFC4B8);
        LookFrom(new Vector3(0, 2, -12), new Vector3(0, 0.9f, 0));
        Camera.FieldOfView = 18;
        Graphics.Quality = Graphics.Quality with { Detail = 4 };
        Camera.BeginRendering += _ =>
        {
            // Without this, the people of earlier renderings would pile up in the same places.
            people.Clear();
            var place = -2.8f;
            for (var figure = 0; figure < catalogue.Figures.Length; figure++)
                foreach (var move in
                    (ReadOnlySpan<CrowdMove>)[CrowdMove.Aim, CrowdMove.RunAiming, CrowdMove.Reload, CrowdMove.InAir, CrowdMove.Stand])
                {
                    // Takes the last outfit and the last block of colours: with 40 colours and 4
                    // per person, FirstColor is 36. The fixed Share keeps the pose the same in
                    // every rendering.
                    people.Add(new PedestrianSkinComponent { Figure = figure, Outfit = catalogue.Figures[figure].Outfits.Length - 1,
                        FirstColor = catalogue.Colors.Length - catalogue.ColorsOfPerson },
                        new AnimationStateComponent { Move = move, Share = 0.3f, Change = 1 },
                        new LocalTransform(new Vector3(place, 0, 0), Quaternion.CreateFromYawPitchRoll(MathF.PI * 0.75f, 0, 0)));
                    place += 0.62f;
                }
        };
    }
}
