using System.Text.Json;
using Engine.Assets;

namespace PicturesTests;

/// A shed with its door and lamp, the crate behind it, and the bench and the trees around, as the city has them.
public class YardThings : CityPicture
{
    const string Kinds = "Config/Data/ThingKinds.json", Places = "Config/Data/Things.json";

    protected override (Vector3, Vector3) View => (new Vector3(-189.2f, 2.2f, -205.2f), new Vector3(-192.6f, 0.9f, -200.6f));

    protected override void Build()
    {
        base.Build();
        var store = AssetStore.With(Kinds)!;
        var kinds = Read(Kinds).ToDictionary(static kind => kind.GetProperty("Id").GetInt32(), static kind => kind.GetProperty("Name").GetString());
        foreach (var thing in Read(Places))
        {
            var place = new Vector3(Number("X"), Number("Y"), Number("Z"));
            if (Vector3.Distance(place, View.Item1) > 30)
                continue;
            var body = store.LoadNow($"Things/{kinds[thing.GetProperty("Kind").GetInt32()]}.prefab").Get<Template>()!.Instantiate();
            body.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, Number("Turn"), 0)));

            float Number(string name) => thing.GetProperty(name).GetSingle();
        }

        JsonElement[] Read(string address) => JsonSerializer.Deserialize<JsonElement[]>(store.LoadNow(address).Get<TextAsset>()!.Text)!;
    }
}
