/*
 * Reads kinds and places of things from two JSON tables and instantiates the prefab of each thing
 * within a given distance. Show joins the tables by kind id, and the kind's name gives the
 * prefab's path.
 */
using System.Text.Json;
using Engine.Assets;

namespace PicturesTests;

/// <summary>Shows the city's usable things at their places, without a server.</summary>
static class StandingThings
{
    const string Kinds = "Config/Data/ThingKinds.json", Places = "Config/Data/Things.json";

    /// <summary>Shows the things around a place, with all lamps and screens on if wanted.</summary>
    internal static void Show(Vector3 around, float metres, bool isOn = false)
    {
        // The same store serves both tables and the prefabs, so it must be open before this call.
        var store = AssetStore.With(Kinds)!;
        // Two kinds with the same Id would throw here.
        var kinds = Read(Kinds)
            .ToDictionary(static kind => kind.GetProperty("Id").GetInt32(), static kind => kind.GetProperty("Name").GetString());
        foreach (var thing in Read(Places))
        {
            var place = new Vector3(Number("X"), Number("Y"), Number("Z"));
            if (Vector3.Distance(place, around) > metres)
                continue;
            var body = store.LoadNow($"Things/{kinds[thing.GetProperty("Kind").GetInt32()]}.prefab").Get<Template>()!.Instantiate();
            body.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, Number("Turn"), 0)));
            // Things without a Switch/On child are shown as they are.
            if (isOn && body.Transform.Find("Switch/On") is { } running)
                running.Object.IsActive = true;

            float Number(string name) => thing.GetProperty(name).GetSingle();
        }

        JsonElement[] Read(string address) => JsonSerializer.Deserialize<JsonElement[]>(store.LoadNow(address).Get<TextAsset>()!.Text)!;
    }
}
