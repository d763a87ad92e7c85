/*
 * Loads the homes one after another and photographs each from the same two points at 12 and at 0
 * o'clock, then adds two cars to the last home for its garage. Three homes and the garage give
 * eight pictures, in two rows of four.
 */
using Engine.Assets;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>Each home at noon and at midnight, and the garage of the house by the sea, with two of its four places taken.</summary>
public class HomeInsides : PictureTest
{
    /// <summary>
    /// The home with the garage has to stay last, because the cars are added for homes[^1] and are
    /// not removed afterwards.
    /// </summary>
    static readonly string[] homes = ["Room", "Flat", "Villa"];

    AssetStore store = null!;

    protected override void Build()
    {
        store = AssetStore.Open("homes", new ContentFolder(BuildContent()));
        Camera.FieldOfView = 66;
    }

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        foreach (var home in homes)
        {
            var shown = store.LoadNow($"Scene/{home}/Prefab/{home}.prefab").Get<Template>()!.Instantiate();
            See(new Vector3(-1.6f, 1.7f, -2.6f), new Vector3(0.6f, 1.1f, 2.6f));
            if (home == homes[^1])
            {
                foreach (var (car, x) in new[] { ("Saloon", -25.6f), ("Sports", -18.8f) })
                    store.LoadNow($"City/Vehicles/{car}/Shown.prefab").Get<Template>()!.Instantiate().Transform.Position =
                        new Vector3(x, 0, 0.4f);
                See(new Vector3(-13, 1.9f, -3.2f), new Vector3(-21.5f, 0.7f, 0.9f));
            }
            // The next home is seen from the same place, so this one must be gone before it is
            // loaded.
            shown.DestroyNow();
        }
        return Sheet.Of(moments, 4);

        void See(Vector3 eye, Vector3 target)
        {
            LookFrom(eye, target);
            foreach (var hour in new[] { 12, 0 })
            {
                Graphics.Daylight = Daylight.At(hour);
                // Time passes between the change of light and the reading of the picture.
                Stage.Pass(0.6f);
                moments.Add(Graphics.Read().Resized(640, 360));
            }
        }
    }
}
