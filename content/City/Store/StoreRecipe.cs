/*
 * Writes all assets of the store scene: meshes, the prefab, the solids for navigation, the map,
 * the two match entrances and the data of things, guards and covers. Make draws each floor and the
 * roof, and gathers their colliders in one list, shifted from floor to store coordinates. The
 * prefab, AddWays and AddMap all read that list, so they come after the last floor has been added.
 * Places of things and guards come from StorePlan, which keeps the data in step with the scene.
 */
using System.Runtime.InteropServices;
using System.Text.Json;
using City.Vehicles;
using Core.Ways;

namespace City.Store;

/// <summary>Makes the closed department store, a scene of its own with three dark floors, and the roof with the exit.</summary>
public sealed class StoreRecipe : IRecipe
{
    const string Folder = "Scene/Store";
    /// <summary>
    /// Metres for each unit of the sizes in MapRow. The picture from AddMap has its own fineness,
    /// but the same proportions.
    /// </summary>
    const float MapScale = 0.1f;

    /// <summary>
    /// Colliders of all floors in store coordinates. Cases and lockers are not among them; AddWays
    /// adds those to the navigation only.
    /// </summary>
    readonly List<(Vector3 Center, Vector3 Size)> solids = [];

    public void Make(IOutput output)
    {
        // Without this, a second Make on the same instance would write each collider twice.
        solids.Clear();
        var root = new Node("Store");
        for (var floor = 0; floor < StorePlan.Roof; floor++)
        {
            var shop = new ShopFloor(floor);
            output.AddMesh($"{Folder}/Floor{floor}.mesh", Occlusion.Bake(shop.Draw(), reach: 0.8f));
            root.Hold(shop.Furnish($"{Folder}/Floor{floor}.mesh"));
            // Must follow Draw, which fills Solids.
            Add(shop.Solids, floor);
        }
        var roof = new StoreRoof();
        output.AddMesh($"{Folder}/Roof.mesh", Occlusion.Bake(roof.Draw(), reach: 0.8f));
        output.AddMesh($"{Folder}/Skyline.mesh", StoreSkyline.Draw());
        output.AddMesh($"{Folder}/Helicopter.mesh", Occlusion.Bake(StoreRoof.DrawHelicopter(), reach: 0.8f));
        root.Hold(roof.Furnish($"{Folder}/Roof.mesh", $"{Folder}/Skyline.mesh", $"{Folder}/Helicopter.mesh"));
        Add(roof.Solids, StorePlan.Roof);
        // The node stays at the origin because the centers already include the offset of their
        // floor.
        var body = new Node("Solids") { Layer = "Grounds" };
        foreach (var (center, size) in solids)
            body.With("BoxCollider", ("Center", center), ("Size", size));
        output.AddText($"{Folder}/Prefab/Store.prefab", root.Hold(body).Write(), "template");
        AddWays(output);
        AddMap(output);
        AddEntrance(output, "Entrance", DrawBag);
        AddEntrance(output, "Start", DrawFlag);
        // Kinds are written as the ids of ThingKind, not as the names that StorePlan uses.
        output.AddText("Config/Data/StoreThings.json", JsonSerializer.Serialize(StorePlan.Things().Select(static thing => new
            { Kind = Interaction.ThingKind.Of(thing.Kind).Id, thing.Place.X, thing.Place.Y, thing.Place.Z, thing.Turn })));
        output.AddText("Config/Data/StoreGuards.json", JsonSerializer.Serialize(StorePlan.Rounds().Select(static round => new
            { round.Difficulty, FromX = round.From.X, FromZ = round.From.Z, ToX = round.To.X, ToZ = round.To.Z })));
        output.AddText("Config/Data/Store.covers", JsonSerializer.Serialize(StorePlan.Covers().Select(static cover => new
            { cover.Place.X, cover.Place.Y, cover.Place.Z, cover.Turn, cover.IsHigh, cover.IsLeft })));
    }

    /// <summary>Adds the entrance of a match: a ring on the pavement, with a sign above it that shows the kind of match.</summary>
    static void AddEntrance(IOutput output, string name, Action<Shaper> drawSign)
    {
        // The ring is 1.3 m in radius and the trigger 1.5 m, so it reacts slightly outside the
        // ring. DrawBag and the pole of DrawFlag set no color, so they rely on the state of the
        // shaper they get.
        var s = new Shaper();
        s.With(Paints.Marigold, SurfaceKind.Lamp, glow: 150).Lathe(default, 36, (1.3f, 0.02f), (1.3f, 0.05f), (1.2f, 0.05f), (1.2f, 0.02f));
        drawSign(s);
        output.AddMesh($"Matches/{name}.mesh", s.ToMesh());
        output.AddText($"Matches/{name}.prefab", new Node(name).With("MeshRenderer", ("Mesh", $"Matches/{name}.mesh"), ("Shadows", "None"))
            .With("SphereCollider", ("Radius", 1.5f), ("IsTrigger", true)).With("TriggerDungeonUtility")
            .Hold(new Node("Light", new Vector3(0, 0.8f, 0)).With("Lamp", ("Range", 5), ("Strength", 0.6f), ("Color", "#FFC45A"))).Write(),
            "template");
    }

    static void DrawBag(Shaper s) => s.Box(new Vector3(0, 2.35f, 0), new Vector3(0.42f, 0.36f, 0.2f), 0.05f, new Vector2(0.86f, 0.9f))
        .Tube(8, 0.025f, 0.025f, new Vector3(-0.1f, 2.5f, 0), new Vector3(-0.07f, 2.68f, 0), new Vector3(0.07f, 2.68f, 0),
            new Vector3(0.1f, 2.5f, 0));

    static void DrawFlag(Shaper s)
    {
        const float square = 0.14f;
        s.Tube(8, 0.02f, 0.02f, new Vector3(-0.32f, 2.05f, 0), new Vector3(-0.32f, 2.8f, 0));
        // Twelve squares make four columns (i % 4) and three rows (i / 4). Square 5 is in column 1
        // of row 1; the sum 2 is even, so it is bright, while square 4 has the sum 1 and is dark.
        for (var i = 0; i < 12; i++)
            s.With((i % 4 + i / 4) % 2 == 0 ? Paints.Marigold : 0x20242C, SurfaceKind.Lamp, glow: 150)
                .Box(new Vector3(-0.23f + i % 4 * square, 2.42f + i / 4 * square, 0), new Vector3(square, square, 0.03f));
    }

    /// <summary>Returns the row of the table MapUI.</summary>
    internal static string MapRow(int scene)
    {
        // High x is at the left: left is 192 + 18 = 210 and right is -18, so the map is 228 m
        // wide, or 2280 units.
        var (left, right) = (StorePlan.Middle(StorePlan.Roof).X + StorePlan.Width / 2, -StorePlan.Width / 2);
        var (width, height) = ((left - right) / MapScale, StorePlan.Depth / MapScale);
        // The invariant culture matters, since a decimal comma would split a column. The last
        // column is the world place of the top left corner, here 210 0 -13.
        return FormattableString.Invariant($"{scene},UI/Map/Store.png,{width},{height},{MapScale},{left} 0 {-StorePlan.Depth / 2}\n");
    }

    void Add(IEnumerable<Solid> more, int floor) =>
        solids.AddRange(more.Select(solid => (solid.Center + StorePlan.Middle(floor), solid.Size)));

    /// <summary>
    /// Things are turned first and moved afterwards; the other way round they would swing around
    /// the origin of the store. Kinds without a solid leave no obstacle.
    /// </summary>
    void AddWays(IOutput output)
    {
        const int tile = WayGround.Size;
        var ground = new SolidList(-tile, -tile, (StorePlan.Floors + 2) * tile, 2 * tile);
        foreach (var (center, size) in solids)
            ground.AddBox(Bounds.Around(center, size));
        // Cases and lockers are obstacles, too: people walk around them, and see and shoot over the low ones.
        foreach (var (kind, place, turn) in StorePlan.Things())
            if (Interaction.ThingKind.Of(kind).Solid is { } solid)
                ground.AddBox(Bounds.Around(solid.Center, solid.Size),
                    Matrix4x4.CreateRotationY(turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(place));
        output.Add($"{Folder}/Navmesh.solids", IOutput.Source, ground.Write());
    }

    /// <summary>Draws the map of the store. Low z is at the top and high x at the left.</summary>
    void AddMap(IOutput output)
    {
        const int fineness = 8;
        var left = StorePlan.Middle(StorePlan.Roof).X + StorePlan.Width / 2;
        int width = (int)(left + StorePlan.Width / 2) * fineness, height = (int)StorePlan.Depth * fineness;
        var pixels = new uint[width * height];
        for (var i = 0; i < pixels.Length; i++)
        {
            // Takes the middle of each pixel, half a metre above the floor. At that height the
            // slab below and the ceiling are missed, while shelves, columns and podiums are hit.
            var place = new Vector3(left - (i % width + 0.5f) / fineness, 0.5f, (i / width + 0.5f) / fineness - StorePlan.Depth / 2);
            // Finds the nearest floor: x = 40 gives 0.625, so floor 1. Its middle is 64, and 24 m
            // away is beyond the half width of 18, so the pixel stays empty as part of the gap
            // between floors.
            var floor = (int)MathF.Round(place.X / StorePlan.Apart);
            var isInside = MathF.Abs(place.X - floor * StorePlan.Apart) < StorePlan.Width / 2;
            pixels[i] = !isInside ? 0 : solids.Exists(solid => Vector3.Abs(place - solid.Center) is var way && way.X < solid.Size.X / 2
                && way.Y < solid.Size.Y / 2 && way.Z < solid.Size.Z / 2) ? 0xFF968466 : 0xFF54422A;
        }
        output.AddTexture("UI/Map/Store.png", width, height, MemoryMarshal.AsBytes<uint>(pixels).ToArray());
        output.AddText("UI/Map/Store.asset", """{ "$type": "Veyra.Play.Map.StreetNet", "Places": [], "Stretches": [] }""", "data");
    }
}
