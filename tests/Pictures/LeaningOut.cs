/*
 * Draws one police car for each figure in the crowd's catalogue, with an officer of that figure
 * leaning out of it. Build loads the catalogues and makes the two drawers once. The callback
 * clears and refills both each time the camera begins to render, so cars and people don't pile up.
 */
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Traffic;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// <summary>Officers who shoot out of their patrol cars.</summary>
public class LeaningOut : PictureTest
{
    protected override void Build()
    {
        var store = AssetStore.Open("city", new ContentFolder(BuildContent()));
        var catalogue = store.LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        var people = new DrawnPeople(new CrowdPoses(catalogue));
        var kinds = store.LoadNow(CarCatalogue.Path).Get<CarCatalogue>()!;
        var cars = new DrawnCars(kinds);
        // The first police kind is taken. Without one the index would be -1, and the look-up of
        // the driver's seat below would throw.
        var kind = Array.FindIndex(kinds.Kinds, static kind => kind.Group == TrafficGroupType.Police);
        ShowGround(size: 200, color: 0x8A8580);
        LookFrom(new Vector3(-1.5f, 1.7f, -7), new Vector3(0.2f, 1, 0));
        Camera.FieldOfView = 26;
        Graphics.Quality = Graphics.Quality with { Detail = 4 };
        Camera.BeginRendering += _ =>
        {
            people.Clear();
            cars.Clear();
            for (var figure = 0; figure < catalogue.Figures.Length; figure++)
            {
                var place = new Vector3(figure * 3.6f - 1.4f, 0, 0);
                // The cars are turned differently to show two sides: figure 0 by 234 degrees,
                // figure 1 by about 374, which is 14.
                var turn = Quaternion.CreateFromYawPitchRoll(MathF.PI * (figure * 0.78f + 1.3f), 0, 0);
                cars.Add(kind, place, turn, new CarLook(Color32.Rgb(0x1F2C44), 0, 0) { IsWindowOpen = true, HasBeacon = true });
                // The look uses the last outfit and the last full set of colours. The seat's
                // offset is turned with the car before it is added to the place, so the officer
                // stays at his seat whichever way the car faces.
                people.Add(new PedestrianSkinComponent { Figure = figure, Outfit = catalogue.Figures[figure].Outfits.Length - 1,
                    FirstColor = catalogue.Colors.Length - catalogue.ColorsOfPerson },
                    new AnimationStateComponent { Move = CrowdMove.LeanOut, Share = 0.3f, Change = 1 },
                    new LocalTransform(place + Vector3.Transform(kinds.Kinds[kind].DriverSeat, turn), turn), isOnGround: false);
            }
        };
    }
}
