/*
 * Builds a city, lists the things in its tile files, then moves the camera along a tour of the
 * streets and once across the roofs. Travel goes forward by a thirtieth of a second per step and
 * calls Check, which compares the list with what EntityRender holds and, on every fifth call,
 * searches the drawn picture for the background colour. Faults gather in one list that both
 * journeys share, and the test reports them together at the end.
 */
using Engine.Assets;
using Xunit;

namespace PicturesTests;

/// <summary>Moves the camera through the streets and over the roofs at 20 m/s and looks for holes in the ground ahead.</summary>
public class CityPassage
{
    /// <summary>Size of the city in metres. Smaller cities are loaded as a whole.</summary>
    const int Size = 2048;

    const float Speed = 20, Near = 60;

    /// <summary>Background colour that nothing in the city has.</summary>
    static readonly Color32 nothing = new(255, 0, 255);

    /// <summary>A thing of a tile's file, with the meshes of each level of detail.</summary>
    sealed record Thing(Vector3 Least, Vector3 Most, (int Parts, long Id)[][] Levels);

    readonly List<string> faults = [];
    Thing[] things = [];
    int frames;

    [Fact]
    public void Near_things_are_always_loaded_and_the_ground_has_no_holes()
    {
        Graphics.Quality = Quality.Low;
        Stage.Open(320, 180);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Clear = ClearFlags.Color;
        camera.Background = nothing;
        var store = AssetStore.Open("city", new ContentFolder(CityFlight.Build(Size)));
        things = [.. store.Source.List("Scene/City/Lods/").SelectMany(tile => ThingsOf(store.Read(tile)))];
        // Check finds nothing missing in an empty list, so a failed listing must stop the test
        // here.
        Assert.True(things.Length > 5000);
        StreamingSceneManager.minInstancingCount = int.MaxValue;

        Stage.IsUnseen = true;
        var streets = City.Streets.Tour.Find(City.CityPlan.Make(Size).Streets).Select(static point => point with { Y = 2 }).ToArray();
        camera.Transform.Position = streets[0];
        CityPicture.Open(streets[0]);
        Travel(camera.Transform, streets, down: 32, most: 320);
        Travel(camera.Transform, [new Vector3(-900, 35, -800), new Vector3(900, 35, 900)], down: 50, most: 600);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    void Travel(Transform traveller, Vector3[] way, float down, float most)
    {
        traveller.Position = way[0];
        var ahead = Angles.Looking(way[1] - way[0], Vector3.UnitY);
        traveller.Rotation = ahead * Angles.ToRotation(new Vector3(down, 0, 0));
        Stage.Run(2);
        // The count of metres grows by 0.67 per pass, also when a pass only switches to the next
        // point, so 320 m take about 480 passes. Ten faults end this journey and keep the next
        // from starting its loop.
        for (var (next, gone) = (1, 0f); next < way.Length && gone < most && faults.Count < 10; gone += Speed / 30)
        {
            var left = way[next] - traveller.Position;
            // A point nearer than one step counts as reached. This also keeps Normalize away from
            // a zero vector, which would give NaN.
            if (left.Length() < Speed / 30)
            {
                next++;
                continue;
            }
            traveller.Position += Vector3.Normalize(left) * Speed / 30;
            // The heading turns by a twentieth of the remaining angle per step, which rounds the
            // corners. It is kept level, and the downward tilt is added afterwards, so the tilt
            // stays constant.
            ahead = Quaternion.Slerp(ahead, Angles.Looking(left with { Y = 0 }, Vector3.UnitY), 0.05f);
            traveller.Rotation = ahead * Angles.ToRotation(new Vector3(down, 0, 0));
            Stage.Step();
            Check(traveller.Position);
        }
    }

    void Check(Vector3 eye)
    {
        // Clamping the eye to a thing's box gives the nearest point of the box, so the distance is
        // zero inside it. One complete level of detail is enough.
        foreach (var thing in things)
            if (Vector3.DistanceSquared(eye, Vector3.Clamp(eye, thing.Least, thing.Most)) < Near * Near && !thing.Levels.Any(IsShown))
                faults.Add($"Frame {frames}: seen from {eye}, a thing "
                    + $"at {(thing.Least + thing.Most) / 2}, {thing.Most - thing.Least} large, is missing.");
        // Calls 0, 5, 10 and so on draw a picture. The count has already risen when the file is
        // named, so call 5 would save 6.png.
        if (frames++ % 5 != 0)
            return;
        Graphics.DrawFrame();
        var picture = Graphics.Read();
        // The limits allow for slight changes of the colour in drawing. The first match returns,
        // so a picture adds one fault at most.
        for (var i = 0; i < picture.Pixels.Length; i += 4)
            if (picture.Pixels[i] > 240 && picture.Pixels[i + 1] < 20 && picture.Pixels[i + 2] > 240)
            {
                var path = Path.Combine(PictureTest.FindRoot(), $"artifacts/pictures/CityPassage/{frames}.png");
                picture.Save(path);
                faults.Add($"From {eye} the camera sees through the ground: {path}");
                return;
            }
    }

    /// <summary>
    /// A level counts only if all its meshes are there; a level without meshes passes.
    /// </summary>
    static bool IsShown((int Parts, long Id)[] level) =>
        Array.TrueForAll(level, static mesh => EntityRender.TryGetEntityData(mesh.Parts, mesh.Id, out var data)
            && data!.meshRenderer.Mesh != null);

    static IEnumerable<Thing> ThingsOf(byte[] tile) => TileFile.Read(tile).instances.Select(static thing => new Thing(thing.bounds.Min,
        thing.bounds.Max, [.. thing.lods.Select(static level =>
            level.instances.Select(static mesh => (mesh.materialGUID.Length, mesh.instanceId)).ToArray())]));
}
