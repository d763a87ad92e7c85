using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine.Assets;

namespace City;

/// Makes the sample city: a template with everything in it, and what it needs.
public sealed class CityRecipe(int size = 1024) : IRecipe
{
    static readonly JsonSerializerOptions json = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    static readonly JsonSerializerOptions roads = new() { Converters = { new PlaceConverter(), new JsonStringEnumConverter() } };

    public void Make(IOutput output)
    {
        var plan = CityPlan.Make(size);
        AddMaterials(output, plan.Streets);
        AddSkyline(output, plan);
        Maps.CityMap.Draw(output, plan);
        Maps.CityMap.AddStreets(output, plan.Streets);
        output.AddText("City/Roads.json", JsonSerializer.Serialize(RoadNetwork.Make(plan.Streets, plan.Kerbs), roads));
        output.AddText("City/Places.json", JsonSerializer.Serialize(plan.Places, roads));
        AddTemplate(output, $"{SceneFolder.Root}/Prefab/City_Design.prefab", "City_Design", AirAndLight, [new { name = "grounds" }, Surf(plan.Streets)]);
        AddTemplate(output, $"{SceneFolder.Root}/Ground/City_Ground.prefab", "City_Ground", null,
            [.. Models.MakeGround(plan).Select(model => AddModel(output, model)), Floor("Land", "Grounds", isWater: false), Floor("Water", "Water", isWater: true),
                Solids("Trunks", "Sundries", Landscape.PlaceWoods(plan.Streets).Select(static tree => Bounds.Around(tree.Position + new Vector3(0, 2, 0), new Vector3(0.4f, 4, 0.4f)))),
                .. Quay.Slipways(plan.Streets).Select(Slipway)]);
        // The game asks for these two as well; all that they could hold is in the tiles.
        foreach (var name in new[] { "City_RenderData", "City_Grass" })
            output.AddText($"{SceneFolder.Root}/Prefab/{name}.prefab", $$"""{ "name": "{{name}}" }""", "template");
        new SceneWriter(output, plan.Streets).Write(Models.MakeStanding(plan));
        AddTour(output, plan.Streets);

        static object Slipway(Vector3 place) => new
        {
            name = "Slipway", layer = "Grounds", position = Numbers(place + Quay.Solid.Center), angles = Numbers(new Vector3(Quay.Solid.Pitch, 0, 0)),
            components = new[] { new Dictionary<string, object> { ["$type"] = "BoxCollider", ["Center"] = Numbers(new Vector3(0, -Quay.Solid.Size.Y / 2, 0)), ["Size"] = Numbers(Quay.Solid.Size) } },
        };

        object Floor(string name, string layer, bool isWater) =>
            Solids(name, layer, GroundSolids.Of(plan.Streets).Where(solid => solid.IsWater == isWater).Select(static solid => solid.Box));

        static object Solids(string name, string layer, IEnumerable<Bounds> boxes) => new
        {
            name, layer,
            components = boxes.Select(static box => new Dictionary<string, object> { ["$type"] = "BoxCollider", ["Center"] = Numbers(box.Center), ["Size"] = Numbers(box.Size) }),
        };
    }

    static object[] AirAndLight => [new Dictionary<string, object> { ["$type"] = "Skyline", ["Data"] = "City/Skyline.asset" }, new Dictionary<string, object> { ["$type"] = "Clouds" }];

    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    static void AddTemplate(IOutput output, string address, string name, object[]? components, object[] children) =>
        output.AddText(address, JsonSerializer.Serialize(new { name, components, children }, json), "template");

    static object Surf(StreetPlan streets) => new
    {
        name = "Surf",
        components = new[]
        {
            new Dictionary<string, object>
            {
                ["$type"] = "LineSound", ["Clip"] = "Audio/Ambient_Sea.sound",
                ["From"] = new[] { -streets.Size, 0, streets.Shore - 6 }, ["To"] = new[] { streets.Size, 0, streets.Shore - 6 },
            },
        },
    };

    /// A camera that rides through the streets while the day passes.
    static void AddTour(IOutput output, StreetPlan streets)
    {
        var points = Tour.Find(streets).Select(static point => new[] { point.X, point.Y, point.Z });
        output.AddText("City/Tour.prefab", $$"""
            {
              "name": "Tour",
              "tag": "MainCamera",
              "components": [
                { "$type": "Camera" },
                { "$type": "Ride", "Speed": 7, "Points": {{JsonSerializer.Serialize(points)}} },
                { "$type": "DayCycle", "StartHour": 10, "MinutesPerDay": 12 }
              ]
            }
            """, "template");
    }

    static object AddModel(IOutput output, Model model)
    {
        var levels = new List<object>();
        for (var i = 0; i < model.Levels.Length; i++)
        {
            var address = SceneFolder.Mesh($"{model.Name}.{i}");
            output.AddMesh(address, model.Levels[i].Mesh);
            levels.Add(new { Mesh = address, model.Levels[i].Until, Material = i >= 2 ? model.FarMaterial : null });
        }
        output.Add($"City/Places/{model.Name}.asset", PlacementLoader.FileKind, MemoryMarshal.AsBytes<Placement>(model.Places));
        var component = new Dictionary<string, object> { ["$type"] = "Placements", ["Levels"] = levels, ["List"] = $"City/Places/{model.Name}.asset" };
        if (model.Material != null)
            component["Material"] = model.Material;
        if (!model.HasShadow)
            component["Shadows"] = "None";
        return new { name = model.Name, components = new[] { component } };
    }

    static void AddMaterials(IOutput output, StreetPlan plan)
    {
        // Large surfaces come after what stands on them.
        output.AddText("City/Late.mat", """{ "order": 1 }""", MaterialFile.Kind);
        output.AddText("City/Sea.mat", $$"""{ "shader": "Water", "order": 1, "numbers": { "_Shore": [0, 1, {{plan.Shore}}, 22] } }""", MaterialFile.Kind);
        output.AddText("City/Glow.mat", """{ "shader": "Halo", "blend": "Add" }""", MaterialFile.Kind);
        output.AddText("City/FarWalls.mat", """{ "keywords": ["WINDOWS"] }""", MaterialFile.Kind);
    }

    void AddSkyline(IOutput output, CityPlan plan)
    {
        var houses = plan.Houses.SelectMany(house => new[] { house.Middle.X, house.Middle.Y, house.Size.X, house.Size.Y, house.Turn, house.Design.Height });
        var lamps = plan.Things.Where(thing => thing.Model == "Lamp").Select(Furniture.LampHead).SelectMany(static head => new[] { head.X, head.Z });
        var lights = plan.Houses.Where(house => house.Design.Style.HasShop).SelectMany(static house =>
        {
            var right = new Vector2(house.Facing.Y, -house.Facing.X);
            return Enumerable.Range(0, (int)(house.Design.Width / 2.5f)).Select(i => house.Place + house.Facing * 1.2f + right * ((i + 0.5f) * 2.5f - house.Design.Width / 2));
        }).SelectMany(static place => new[] { place.X, place.Y });
        output.AddText("City/Skyline.asset", $$"""
            {
              "$type": "SkylineData",
              "Corner": [{{-size / 2}}, {{-size / 2}}],
              "Size": {{size}},
              "Houses": [{{Join(houses)}}],
              "Lamps": [{{Join(lamps)}}],
              "ShopLights": [{{Join(lights)}}]
            }
            """, "data");
    }

    static string Join(IEnumerable<float> numbers) => string.Join(",", numbers.Select(number => number.ToString("0.##", CultureInfo.InvariantCulture)));
}
