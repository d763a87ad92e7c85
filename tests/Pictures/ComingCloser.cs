using CitySim.Crowd;
using Engine.Assets;
using Engine.Entities;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// Three people at distances from 60 metres to 5, each cut out and scaled to the same size. They must look alike on both sides of each
/// change of detail.
/// </summary>
public class ComingCloser : PictureTest
{
    static readonly float[] distances = [60, 33, 31, 20, 14.5f, 13.5f, 9, 6.3f, 5.7f, 4.5f];

    DrawnPeople people = null!;
    CrowdCatalogue catalogue = null!;

    protected override void Build()
    {
        catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        people = new DrawnPeople(new CrowdPoses(catalogue));
        ShowGround(size: 200, color: 0xCFC4B8);
        Camera.FieldOfView = 60;
    }

    protected override Picture Take()
    {
        // The preset and the field of view would move the distances at which the detail changes.
        Graphics.Quality = Graphics.Quality with { Detail = 1 };
        var pictures = new List<Picture>();
        for (var row = 0; row < 3; row++)
            foreach (var distance in distances)
            {
                LookFrom(new Vector3(0, 1.2f, -distance), new Vector3(0, 0.95f, 0));
                people.Clear();
                people.Add(new PedestrianSkinComponent { Figure = row % 2, Outfit = 4 + row * 6,
                    FirstColor = (row * 5 + 2) * catalogue.ColorsOfPerson },
                    new AnimationStateComponent { Move = row == 1 ? CrowdMove.Stand : CrowdMove.Walk, Share = 0.1f, Change = 1 },
                    new LocalTransform(default, Quaternion.CreateFromYawPitchRoll(MathF.PI * (row == 2 ? 0.5f : 0.75f), 0, 0)));
                Stage.Step();
                Stage.Step();
                pictures.Add(CutOut(Graphics.Read(), distance));
            }
        return Sheet.Of(pictures, distances.Length);
    }

    /// <summary>Returns the part of the picture that shows 1.2 by 2.1 metres around the middle.</summary>
    static Picture CutOut(Picture picture, float distance)
    {
        var metre = picture.Height / 2 / MathF.Tan(30 * Angles.ToRadians) / distance;
        var (width, height) = ((int)(1.2f * metre), (int)(2.1f * metre));
        var (left, top) = ((picture.Width - width) / 2, (picture.Height - height) / 2);
        const int wide = 192, high = 336;
        var pixels = new byte[wide * high * 4];
        for (var y = 0; y < high; y++)
            for (var x = 0; x < wide; x++)
                picture.Pixels.AsSpan(((top + y * height / high) * picture.Width + left + x * width / wide) * 4, 4)
                    .CopyTo(pixels.AsSpan((y * wide + x) * 4));
        return new Picture(wide, high, pixels);
    }
}
