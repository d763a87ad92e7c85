/*
 * Builds one city plan for the given size and derives from it the templates, meshes, materials and
 * data files that it adds to the output. Make is the entry and hands the plan, or just its
 * streets, to the helpers. Some helpers only write files, some only return objects that become
 * part of a template, and AddHills, AddGulls and AddModel do both. AddTemplate turns such objects
 * into JSON, and lazy sequences inside them run only then. The files refer to each other by
 * address, so an address that is repeated as text must be changed in each place.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json.Serialization;
using System.Text.Json;
using Core.Ways;
using Engine.Assets;

namespace City;

/// <summary>Makes the template of the city with everything in it, and the files that the game and the server need for it.</summary>
public sealed class CityRecipe(int size = CityRecipe.Size) : IRecipe
{
    /// <summary>Length of the city's sides in metres: 1024, 2048 or 4096.</summary>
    public const int Size = 1024;

    /// <summary>
    /// Leaves out properties that are null, such as the components of a template without any, or
    /// the material of a mesh level. This works for properties only: a null value in a dictionary
    /// would still be written, so optional dictionary keys must be added conditionally.
    /// </summary>
    static readonly JsonSerializerOptions json = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    /// <summary>
    /// Writes enum values by name instead of number, so reordering an enum doesn't change the
    /// meaning of the file.
    /// </summary>
    static readonly JsonSerializerOptions places = new() { Converters = { new PlaceConverter(), new JsonStringEnumConverter() } };

    /// <summary>
    /// Depends on the size alone: two recipes of the same size report the same version, even if
    /// their other code differs.
    /// </summary>
    public string Version => $"{size}";

    public void Make(IOutput output)
    {
        var plan = CityPlan.Make(size);
        AddMaterials(output, plan.Streets);
        AddSkyline(output, plan);
        ShoreLine.Draw(output, plan);
        Maps.MapPicture.Draw(output, plan);
        Maps.CityMap.AddStreets(output, plan.Streets);
        output.AddText("City/Places.json", JsonSerializer.Serialize(plan.Places, places));
        output.AddText("Config/Data/Posts.json", JsonSerializer.Serialize(Yard.Posts(plan.Streets)));
        AddVehicles(output, plan.Vehicles);
        output.Add("Config/Data/Ground.bytes", "text", GroundHeights.Measure(plan.Streets));
        output.AddText("Config/Data/Things.json", JsonSerializer.Serialize(ThingPlaces.Find(plan).Select(static thing => new
            { Kind = thing.Kind.Id, thing.Place.X, thing.Place.Y, thing.Place.Z, thing.Turn })));
        output.AddText("Config/Data/ShopPlaces.json", JsonSerializer.Serialize(ShopRoom.Shops(plan).Select(static shop =>
            new { shop.Shop, shop.Place.X, shop.Place.Y, shop.Place.Z })));
        // The arguments are evaluated first, so the files of AddHills and AddGulls reach the
        // output before this template does. The first list holds the components of the template
        // itself, the second its children.
        AddTemplate(output, $"{SceneFolder.Root}/Prefab/City_Design.prefab", "City_Design",
            [.. AirAndLight, AddHills(output, plan.Streets), Meadows(plan.Streets)],
            [new { name = "grounds" }, Surf(plan.Streets), .. SoundPlan.Voices(plan),
                .. SoundPlan.Roofs(plan), .. Runways(plan.Streets), .. AddGulls(output, plan.Streets)]);
        SoundPlan.AddZones(output, plan);
        ShopRoom.AddObjects(output);
        // The template has no components of its own, and the null keeps that property out of the
        // JSON. AddModel writes the meshes and placements of each ground model while this list of
        // children is being built.
        AddTemplate(output, $"{SceneFolder.Root}/Ground/City_Ground.prefab", "City_Ground", null,
            [.. Models.MakeGround(plan).Select(model => AddModel(output, model)),
                Floor("Land", "Grounds", "", static solid => !solid.IsWater && !solid.IsField),
                Floor("Fields", "Grounds", SurfaceTags.Grass, static solid => solid.IsField),
                Floor("Water", "Water", "", static solid => solid.IsWater),
                Solids("Ends", "Grounds", GroundSolids.EndsOf(plan.Streets)),
                Solids("Trunks", "Sundries", Landscape.PlaceWoods(plan.Streets)
                    .Select(static tree => Bounds.Around(tree.Position + new Vector3(0, 2, 0), new Vector3(0.4f, 4, 0.4f)))),
                Solids("Boulders", "Sundries", Landscape.PlaceBoulders(plan.Streets)
                    .Select(static rock => Bounds.Around(rock.Position, new Vector3(1.5f) * rock.Scale))),
                .. Quay.Ways(plan.Streets).Select(WayOut)]);
        // The game loads these two addresses as well. They stay empty, because the tiles hold all vegetation and rendering data.
        foreach (var name in new[] { "City_RenderData", "City_Grass" })
            output.AddText($"{SceneFolder.Root}/Prefab/{name}.prefab", $$"""{ "name": "{{name}}" }""", "template");
        // The list covers a square centred on the origin: for a size of 1024 it starts at -512 on
        // both axes. It is filled with the ground, then passed to the scene writer, and turned
        // into bytes only after both, so anything added later than that would be missing from the
        // file.
        var solids = new SolidList(-size / 2, -size / 2, size, size);
        AddGround(solids, plan.Streets);
        new SceneWriter(output, plan.Streets, solids).Write(Models.MakeStanding(plan));
        output.Add($"{SceneFolder.Root}/Navmesh.solids", IOutput.Source, solids.Write());
        AddTour(output, plan.Streets);

        // The way out of the water lies on a kinematic body, so that the physics treats the slope as a solid: nobody gets inside it.
        static object WayOut(Vector3 place) => new
        {
            name = "WayOut", layer = "Grounds", position = Numbers(place),
            components = new[]
            {
                new Dictionary<string, object> { ["$type"] = "RigidBody", ["IsKinematic"] = true },
                new Dictionary<string, object> { ["$type"] = "MeshCollider", ["Mesh"] = SceneFolder.Mesh("QuaySlope.0") },
            },
        };

        // Picks ground boxes by their two flags. The calls above split them into land (neither
        // flag), fields and water, each with its own layer or tag. A new flag needs its own call,
        // and an exclusion in the one for land.
        object Floor(string name, string layer, string tag, Func<(Bounds Box, bool IsWater, bool IsField), bool> isIt) =>
            Solids(name, layer, GroundSolids.Of(plan.Streets).Where(isIt).Select(static solid => solid.Box), tag);

        // Makes a single object that carries one box collider per box, so its layer and tag hold
        // for all of them. The object has no position, and the centres are those of the boxes as
        // given.
        static object Solids(string name, string layer, IEnumerable<Bounds> boxes, string tag = "") => new
        {
            name, layer, tag,
            components = boxes.Select(static box => new Dictionary<string, object>
                { ["$type"] = "BoxCollider", ["Center"] = Numbers(box.Center), ["Size"] = Numbers(box.Size) }),
        };
    }

    /// <summary>Marks the runways as areas to which players can't call their cars.</summary>
    static IEnumerable<object> Runways(StreetPlan streets) =>
        streets.Blocks.Where(static block => block.Use == BlockUse.Landing).Select(static block => ShopRoom.Put("Runway",
            new Vector3(block.Middle.X, 1.5f, block.Middle.Y), Thing.TurnTo(block.LongestSide.Along),
            ShopRoom.Component("BoxCollider", ("IsTrigger", true), ("Size", new[] { 30f, 3, 160 })),
            ShopRoom.Component("CallVehicleData")));

    /// <summary>Writes the drivable vehicles for the server. They start 0.2 m above the ground, and boats at sea level.</summary>
    static void AddVehicles(IOutput output, List<Thing> vehicles) =>
        output.AddText("Config/Data/Standing.json", JsonSerializer.Serialize(vehicles.Select(static vehicle => new
        {
            vehicle.Number, vehicle.Model, vehicle.Place.X, Y = vehicle.Place.Y + (vehicle.Place.Y < 0 ? 0 : 0.2f),
            vehicle.Place.Z, vehicle.Turn,
            Colors = new[] { vehicle.First, vehicle.Second },
        })));

    /// <summary>
    /// Uses the same boxes and the same quay places as the colliders in the ground template, so a
    /// change in GroundSolids or Quay reaches both.
    /// </summary>
    static void AddGround(SolidList solids, StreetPlan streets)
    {
        // Only water is told apart here; fields are added like any other land.
        foreach (var (box, isWater, _) in GroundSolids.Of(streets))
            solids.AddBox(box, isWater);
        // The slope is made once and moved to each place, so its own coordinates must be relative
        // to that place.
        var slope = Quay.MakeSlope();
        foreach (var place in Quay.Ways(streets))
            solids.AddMesh(slope, Matrix4x4.CreateTranslation(place));
    }

    /// <summary>
    /// Components are dictionaries because "$type" can't be the name of a C# property. The address
    /// in Data must equal the one under which AddSkyline writes its file.
    /// </summary>
    static object[] AirAndLight => [new Dictionary<string, object> { ["$type"] = "Skyline", ["Data"] = "City/Skyline.asset" },
        new Dictionary<string, object> { ["$type"] = "Clouds" }];

    /// <summary>
    /// Writes one file per cell of hills and returns the component that lists them.
    /// </summary>
    static object AddHills(IOutput output, StreetPlan streets)
    {
        var folder = $"{SceneFolder.Root}/Land";
        var numbers = new List<int>();
        foreach (var (x, z, cell) in new Hills(streets).MakeCells())
        {
            output.Add($"{folder}/{x}_{z}.bytes", "text", cell.Write());
            // The cells become one flat list of pairs: cells (0, 1) and (2, 3) give 0, 1, 2, 3.
            // Each pair also forms a file name, such as 0_1.bytes, so the list and the names must
            // stay in step.
            numbers.AddRange(x, z);
        }
        return new Dictionary<string, object>
        {
            ["$type"] = "HillLand", ["Folder"] = folder, ["Cells"] = numbers, ["Material"] = "City/Late.mat",
            ["Grounds"] = Hills.Colors.Select(static color => $"#{color:X6}"),
        };
    }

    /// <summary>
    /// Describes the meadows around the city, with the rectangle of the city and the distances for
    /// two levels of mesh.
    /// </summary>
    static object Meadows(StreetPlan streets)
    {
        const float free = 14;
        // Takes the lowest x and the lowest y separately, so the result is a corner of the
        // bounding box and needn't be a point of the outline. An empty outline would throw here.
        var least = streets.Outline.Aggregate(Vector2.Min);
        var most = streets.Outline.Aggregate(Vector2.Max);
        // City holds low x, low y, high x and high y. The margin of 14 m applies to each side, but
        // the low x moves further out if the yard reaches beyond it: with an outline from -400 and
        // a yard edge at -450, it is -450 instead of -414.
        return new Dictionary<string, object>
        {
            ["$type"] = "WildMeadows", ["Height"] = Furnishing.KerbHeight, ["Shore"] = streets.Shore + Landscape.PromenadeWidth + 2,
            ["City"] = new[] { MathF.Min(least.X - free, Yard.EdgeOf(streets)), least.Y - free, most.X + free, most.Y + free },
            ["Levels"] = new[] { (0, 14), (1, 42) }.Select(static level =>
                new { Mesh = SceneFolder.Mesh($"Meadow.{level.Item1}"), Until = level.Item2 }),
        };
    }

    /// <summary>
    /// Writes the mesh and the template of the bird at once, even if there are no flocks. Only the
    /// objects of the flocks are made lazily.
    /// </summary>
    static IEnumerable<object> AddGulls(IOutput output, StreetPlan streets)
    {
        const string bird = "Effects/Gull.prefab";
        output.AddMesh(SceneFolder.Mesh("Gull"), Gulls.MakeBird());
        AddTemplate(output, bird, "Gull", [new Dictionary<string, object>
            { ["$type"] = "MeshRenderer", ["Mesh"] = SceneFolder.Mesh("Gull"), ["Shadows"] = "None" }], []);
        return Gulls.Places(streets).Select(static flock => new
        {
            name = "Gulls", position = Numbers(flock.Place), angles = new[] { 0, flock.Turn, 0 },
            components = new[]
            {
                // The emitter's own particles have no size, so they are invisible. Each carries a bird.
                new Dictionary<string, object>
                {
                    ["$type"] = "Particles", ["First"] = 5, ["Rate"] = 0.05f, ["Life"] = new[] { 40, 60 }, ["Speed"] = new[] { 3.5f, 6.5f },
                    ["Spread"] = 7, ["Radius"] = 5, ["StartSize"] = 0, ["EndSize"] = 0,
                },
                new Dictionary<string, object> { ["$type"] = "PrefabEmitter", ["Prefabs"] = new[] { bird } },
            },
        });
    }

    /// <summary>
    /// The serializer skips fields by default, and X, Y and Z of a Vector3 are fields, so a vector
    /// written directly would lose its numbers.
    /// </summary>
    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    static void AddTemplate(IOutput output, string address, string name, object[]? components, object[] children) =>
        output.AddText(address, JsonSerializer.Serialize(new { name, components, children }, json), "template");

    /// <summary>
    /// Lays the sound of the sea along a line parallel to the x axis, 6 m below the shore's z. It
    /// reaches a full Size to either side of zero, so for 1024 it is 2048 m long.
    /// </summary>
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

    /// <summary>Writes the tour: a camera that rides through the streets at dusk, when the windows are lit.</summary>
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
                { "$type": "DayCycle", "StartHour": 19.1, "MinutesPerDay": 720 }
              ]
            }
            """, "template");
    }

    /// <summary>
    /// Writes a mesh file per level and one file of placements, and returns the object that draws
    /// them. The name of the model is part of each address, so two models with the same name would
    /// share addresses.
    /// </summary>
    static object AddModel(IOutput output, Model model)
    {
        var levels = new List<object>();
        for (var i = 0; i < model.Levels.Length; i++)
        {
            var address = SceneFolder.Mesh($"{model.Name}.{i}");
            output.AddMesh(address, model.Levels[i].Mesh);
            // The first two levels name no material of their own, while those from index 2 on take
            // the far material. If that is null, the serializer options drop the property.
            levels.Add(new { Mesh = address, model.Levels[i].Until, Material = i >= 2 ? model.FarMaterial : null });
        }
        // Copies the structs as they lie in memory, so the order and types of the fields of
        // Placement are the file format. The struct mustn't hold references, since AsBytes would
        // throw.
        output.Add($"City/Places/{model.Name}.asset", PlacementLoader.FileKind, MemoryMarshal.AsBytes<Placement>(model.Places));
        var component = new Dictionary<string, object>
            { ["$type"] = "Placements", ["Levels"] = levels, ["List"] = $"City/Places/{model.Name}.asset" };
        // The key is added only when there is a material, because a null in a dictionary would be
        // written out.
        if (model.Material != null)
            component["Material"] = model.Material;
        if (!model.HasShadow)
            component["Shadows"] = "None";
        return new { name = model.Name, components = model.Name == "Glow"
            ? new[] { component, new Dictionary<string, object> { ["$type"] = "LampHalos" } } : [component] };
    }

    static void AddMaterials(IOutput output, StreetPlan plan)
    {
        // Large surfaces are drawn after the things that stand on them, so that their hidden parts needn't be shaded.
        output.AddText("City/Late.mat", """{ "order": 1 }""", MaterialFile.Kind);
        // Both strings form a single JSON object: the first leaves "numbers" open and the second
        // closes it, so the braces only balance together.
        output.AddText("City/Sea.mat",
            $$"""{ "shader": "Water", "order": 1, "numbers": { "_Shore": [0, 1, {{plan.Shore}}, {{ShoreLine.Highest}}],"""
            + $$""" "_ShoreReach": [{{ShoreLine.Reach}}, 0, 0, 0] }, "textures": { "_ShoreLine": "{{ShoreLine.Address}}" } }""",
            MaterialFile.Kind);
        output.AddText("City/Glow.mat", """{ "shader": "Halo", "blend": "Add" }""", MaterialFile.Kind);
        output.AddText("City/FarWalls.mat", """{ "keywords": ["WINDOWS"] }""", MaterialFile.Kind);
    }

    /// <summary>
    /// Flattens the plan into plain lists of numbers without separators between entries. A house
    /// and a room take six numbers each, a lamp and a shop light two, a lane piece four. Adding or
    /// moving a number here shifts all that follow, so the reader must use the same counts and
    /// order.
    /// </summary>
    void AddSkyline(IOutput output, CityPlan plan)
    {
        var houses = plan.Houses.SelectMany(house => new[]
            { house.Middle.X, house.Middle.Y, house.Size.X, house.Size.Y, house.Turn, house.Design.Height });
        var lamps = plan.Things.Where(thing => thing.Model == "Lamp").Select(Furniture.LampHead)
            .SelectMany(static head => new[] { head.X, head.Z });
        var lights = plan.Houses.Where(house => house.Design.Style.HasShop).SelectMany(static house =>
        {
            // Facing turned by a quarter: a house that faces (0, 1) gets (1, 0).
            var right = new Vector2(house.Facing.Y, -house.Facing.X);
            // One light per full 2.5 m of the front, 1.2 m before the house. A front of 9 m gets
            // three, at -3.25, -0.75 and 1.75 m from the middle, which leaves the spare 1.5 m at
            // one end. A front under 2.5 m gets none.
            return Enumerable.Range(0, (int)(house.Design.Width / 2.5f))
                .Select(i => house.Place + house.Facing * 1.2f + right * ((i + 0.5f) * 2.5f - house.Design.Width / 2));
        }).SelectMany(static place => new[] { place.X, place.Y });
        var rooms = plan.Houses.Where(static house => house.Design.HasRoom).SelectMany(static house =>
        {
            var place = ShopRoom.PlaceIn(house);
            // Position, width, depth, turn and upper edge of the window. The depth counts the part
            // at the front as well as the room behind it.
            return new[] { place.X, place.Z, house.Design.Room.X, ShopRoom.Front + house.Design.Room.Y, house.Turn,
                place.Y + ShopFront.WindowTop };
        });
        output.AddText("City/Skyline.asset", $$"""
            {
              "$type": "SkylineData",
              "Corner": [{{-size / 2}}, {{-size / 2}}],
              "Size": {{size}},
              "Houses": [{{Join(houses)}}],
              "Rooms": [{{Join(rooms)}}],
              "Lamps": [{{Join(lamps)}}],
              "ShopLights": [{{Join(lights)}}],
              "Lanes": [{{Join(plan.Streets.Roads.SelectMany(LanesOf))}}]
            }
            """, "data");
    }

    /// <summary>
    /// Returns the lanes of both directions as straight pieces. Each piece has four numbers: x and z of its start, x and z of its end.
    /// </summary>
    static IEnumerable<float> LanesOf(Road road)
    {
        // Starts at the second point, as each piece needs the one before it. A road with a single
        // point gives nothing; one with three points and two lanes each way gives eight pieces.
        for (var i = 1; i < road.Points.Length; i++)
            for (var lane = -road.Lanes; lane < road.Lanes; lane++)
            {
                var (from, to) = (road.Points[i - 1], road.Points[i]);
                // Successive points must differ, since normalizing a zero vector gives NaN.
                var along = Vector2.Normalize(to - from);
                // Lanes are counted from minus Lanes to Lanes - 1, and the half puts each line in
                // the middle of its lane. With two lanes each way the offsets are -1.5, -0.5, 0.5
                // and 1.5 lane widths.
                var aside = new Vector2(along.Y, -along.X) * ((lane + 0.5f) * Road.LaneWidth);
                // Pieces on both sides of the road run in the order of its points, so start and
                // end don't tell the direction of traffic.
                foreach (var end in new[] { from + aside, to + aside })
                {
                    yield return end.X;
                    yield return end.Y;
                }
            }
    }

    /// <summary>
    /// Keeps at most two decimals, so 3.14159 becomes 3.14 and 5 stays 5. The invariant culture
    /// matters: a decimal comma would split one number into two. An empty sequence gives an empty
    /// text, which leaves a valid empty array.
    /// </summary>
    static string Join(IEnumerable<float> numbers) =>
        string.Join(",", numbers.Select(number => number.ToString("0.##", CultureInfo.InvariantCulture)));
}
