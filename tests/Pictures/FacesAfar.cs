using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// <summary>
/// Faces of the crowd at 8 m, as on a pavement, at the lowest preset: eyes, brows and a mouth are visible, and nothing looks like dirt.
/// </summary>
public class FacesAfar : PictureTest
{
    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        var people = new DrawnPeople(new CrowdPoses(catalogue));
        ShowGround(size: 200, color: 0xCFC4B8);
        LookFrom(new Vector3(0, 1.6f, -8), new Vector3(0, 1.35f, 0));
        Camera.FieldOfView = 12;
        // The narrow lens acts like a shorter distance and would raise the level of detail, so the setting lowers it again.
        Graphics.Quality = Quality.Low with
            { RenderScale = 1, Detail = Quality.Low.Detail * MathF.Tan(6 * MathF.PI / 180) / MathF.Tan(MathF.PI / 6) };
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
