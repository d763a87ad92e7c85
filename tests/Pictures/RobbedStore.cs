/*
 * Builds the store from its prefab, fills it with the things listed in two JSON files, and takes
 * four pictures of it at 22 o'clock. Build places everything once; Take only moves the camera and
 * changes the haze, then lays the pictures out in two columns.
 */
using System.Text.Json.Nodes;
using Engine.Assets;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>The department store at night: its three floors, and the roof.</summary>
public class RobbedStore : PictureTest
{
    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent()))
            .LoadNow("Scene/Store/Prefab/Store.prefab").Get<Template>()!.Instantiate();
        // Maps the Id of each kind to its name, which is also the name of its prefab. A repeated
        // Id throws here, and a thing of an unknown kind throws in the loop below.
        var kinds = Read("ThingKinds.json").ToDictionary(static kind => (int)kind!["Id"]!, static kind => (string)kind!["Name"]!);
        foreach (var thing in Read("StoreThings.json"))
            AssetStore.Default.LoadNow($"Things/{kinds[(int)thing!["Kind"]!]}.prefab").Get<Template>()!.Instantiate().Transform.SetPose(
                new Vector3((float)thing["X"]!, (float)thing["Y"]!, (float)thing["Z"]!),
                Angles.ToRotation(new Vector3(0, (float)thing["Turn"]!, 0)));
        Camera.FieldOfView = 70;
    }

    static JsonArray Read(string name) => JsonNode.Parse(File.ReadAllText(Path.Combine(FindRoot(), "artifacts/packages", name)))!.AsArray();

    protected override Picture Take()
    {
        // The count doubles as the index of the current place, so each pass must add exactly one
        // picture.
        var pictures = new List<Picture>();
        var night = Daylight.At(22);
        // The places lie 64 apart along X, so 64 + 14 means 14 to the side of the second one's
        // centre.
        foreach (var (eye, target) in new[]
        {
            (new Vector3(0, 1.8f, -11.5f), new Vector3(2, 1.2f, 0)), (new Vector3(64 + 14, 1.9f, 10), new Vector3(64, 1, -3)),
            (new Vector3(128 - 15, 1.9f, -10), new Vector3(128, 1, 3)), (new Vector3(192 + 13, 2, 10), new Vector3(189, 1.5f, -3)),
        })
        {
            // The fog of the streets doesn't enter the building. Only the last place is outdoors.
            Graphics.Daylight = pictures.Count < 3 ? night with { HazeDensity = 0.015f } : night;
            LookFrom(eye, target);
            Stage.Run(0.2f);
            pictures.Add(Graphics.Read().Resized(960, 540));
        }
        return Sheet.Of(pictures, 2);
    }
}
