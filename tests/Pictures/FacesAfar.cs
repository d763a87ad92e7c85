using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// Faces of the crowd as one meets them on a pavement, 8 m away at the lowest preset: eyes, brows and a mouth, and nothing that looks
/// like dirt.
public class FacesAfar : PictureTest
{
    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        var people = new DrawnPeople(catalogue, new CrowdPoses(catalogue));
        ShowGround(size: 200, color: 0xCFC4B8);
        LookFrom(new Vector3(0, 1.6f, -8), new Vector3(0, 1.35f, 0));
        Camera.FieldOfView = 12;
        // The lens brings them nearer, and with them their levels of detail.
        Graphics.Quality = Quality.Low with { RenderScale = 1, Detail = Quality.Low.Detail * MathF.Tan(6 * MathF.PI / 180) / MathF.Tan(MathF.PI / 6) };
        Camera.BeginRendering += _ =>
        {
            people.Clear();
            for (var i = 0; i < 12; i++)
                people.Add(new PedestrianSkinComponent { Figure = i % 2, Outfit = i, FirstColor = i * 7 % 96 * catalogue.ColorsOfPerson },
                    new AnimationStateComponent { Share = i * 0.37f % 1, Change = 1 },
                    new LocalTransform(new Vector3((i % 6 - 2.5f) * 0.5f, i / 6 * 0.05f, i / 6 * 1.2f - 0.5f),
                    Quaternion.CreateFromYawPitchRoll(MathF.PI, 0, 0)));
        };
    }
}
