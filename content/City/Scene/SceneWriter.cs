/*
 * Sorts the placed models of the city into tiles and writes these as JSON, together with meshes,
 * materials and coarse cells for the distance. Write drives it all: it sends each placement
 * through Add, which files the thing with its shadow, colliders and lights under the tile of its
 * position. Dark patches and pavements then join the same tiles, and only after that are the tiles
 * written. Ids, batch numbers and the set of written materials are shared and grow during the run,
 * so an instance serves one call of Write. Colliders also go into the SolidList that the caller
 * passed in.
 */
using System.Text.Json.Serialization;
using System.Text.Json;
using Core.Ways;
using Engine.Assets;

namespace City.Scene;

/// <summary>
/// Writes the standing things of the city for streaming: for each tile its things with their levels of detail, its colliders and lamps, and
/// for cells of several tiles one coarse mesh.
/// </summary>
sealed class SceneWriter(IOutput output, StreetPlan plan, SolidList solids)
{
    const int Default = 0, Grounds = 6, SmallBuildings = 8, Sundries = 19;
    const int CastsNone = 4;

    /// <summary>Name of the material of transparent panes.</summary>
    internal const string Pane = "Pane";

    /// <summary>
    /// Distances to switch the level of detail are stored as numbers from 1 (near) to 0. This is the distance in metres for 0.
    /// </summary>
    const float HeightDistance = 1024;

    /// <summary>
    /// AddData serializes with these options. Null members, such as the number of a thing that
    /// can't break, are left out of the file instead of being written as null.
    /// </summary>
    static readonly JsonSerializerOptions json = new()
    {
        Converters = { new PlaceConverter(), new MatrixConverter() },
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    /// <summary>
    /// Keyed by the node number from SceneFolder.NodeAt at the tile layer, which also becomes the
    /// file name.
    /// </summary>
    readonly Dictionary<int, Tile> tiles = [];
    /// <summary>
    /// Batch numbers by mesh name plus material name, counted from 1. Copies that share both share
    /// a number.
    /// </summary>
    readonly Dictionary<string, long> batches = [];
    /// <summary>
    /// Names of the materials already written, so that each is written once however many copies use
    /// it.
    /// </summary>
    readonly HashSet<string> materials = [];
    readonly Dictionary<int, List<(Vector4 Foot, Matrix4x4 Place)>> contacts = [];
    readonly BreakableList breakables = new(output);
    readonly int worldSize = plan.Size;
    /// <summary>
    /// Last instance id given out. Things, shadows, colliders, lights and effects all draw from
    /// this one counter, so their ids don't collide.
    /// </summary>
    long lastId;

    sealed record Tile(List<object> Groups, List<object> Colliders, List<object> Lights, List<object> Shadows);

    /// <summary>
    /// The order matters: AddContacts needs the tiles that Add creates, and patches and pavements
    /// must be in the tiles before these are serialized.
    /// </summary>
    internal void Write(IReadOnlyList<Model> models)
    {
        foreach (var model in models)
        {
            // A level starts where the one before it ends, so AddLevel gets the Until of the
            // previous level, or 0 for the nearest.
            for (var i = 0; i < model.Levels.Length; i++)
                output.AddLevel(SceneFolder.Mesh($"{model.Name}.{i}"), model.Levels[i].Mesh, i == 0 ? 0 : model.Levels[i - 1].Until);
            // Only models with a Solid and without a far material get a patch; the foot is
            // measured once on the finest level and then placed by each copy's matrix.
            var foot = model.FarMaterial == null && model.Solid != null ? GroundContacts.FootOf(model.Levels[0].Mesh) : null;
            // BreakableList reserves one number per place, counting down, and the loop must hand
            // them out in the same order. The first breakable model with three places gets -1, -2
            // and -3, and the next starts at -4. For a model that can't break the number is null,
            // and decrementing null leaves it null.
            var number = breakables.Add(model);
            foreach (var place in model.Places)
            {
                Add(model, place, number--);
                if (foot is { } onGround && place.Position.Y >= 0)
                    ContactsAt(place.Position).Add((onGround, MatrixOf(place)));
            }
            foreach (var (place, vehicle) in model.Vehicles ?? [])
                Add(model, place, vehicle);
        }
        breakables.Write();
        AddContacts();
        AddPavements();
        // The world is centred on the origin: a size of 2048 puts its corner at -1024, -1024.
        AddData($"{SceneFolder.Root}/SceneInfo.asset", "SceneInfo",
            new { leftPosition = new[] { -worldSize / 2, -worldSize / 2 }, width = worldSize });
        foreach (var (id, tile) in tiles)
            AddData($"{SceneFolder.Root}/Lods/{id}.asset.tile", "LodInstance",
                new { instances = tile.Groups, colliders = tile.Colliders, lights = tile.Lights, shadows = tile.Shadows }, IOutput.Source);
        WriteFarCells(models);
    }

    /// <summary>
    /// Maps a distance to the stored scale, for example 256 m to 0.75 and 120 m to 0.8828.
    /// Distances of 1024 m or more give 0.
    /// </summary>
    static float HeightAt(float distance) => MathF.Round(MathF.Max(1 - distance / HeightDistance, 0), 4);

    /// <summary>
    /// Adds a thing to its tile. The game can remove a thing by its number. Numbers above 0 belong to vehicles, which bring colliders of
    /// their own.
    /// </summary>
    void Add(Model model, in Placement place, int? number)
    {
        var tile = TileAt(place.Position);
        var matrix = MatrixOf(place);
        // The finest level gives the bounds for the whole group and for the radius of its shadow.
        var bounds = model.Levels[0].Mesh.Bounds.Transformed(matrix);
        // All levels name the same template, so that it stays when the level changes.
        var effects = model.Effect == null ? null : new[] { new { instanceId = ++lastId, matrix, prefabGUID = model.Effect } };
        var levels = new List<object>();
        // A material of the model's own wins on all levels; otherwise the far material applies
        // from the third level on, and nearer levels get a plain one.
        for (var i = 0; i < model.Levels.Length; i++)
            levels.Add(new
            {
                instances = new[] { Instance($"{model.Name}.{i}", model.Levels[i].Mesh,
                    model.Material ?? (i >= 2 ? model.FarMaterial : null), place, matrix) },
                prefabs = i < model.EffectLevels ? effects : null,
                screenRelativeTransitionHeight = HeightAt(model.Levels[i].Until),
            });
        tile.Groups.Add(new { lods = levels, bounds = new { bounds.Min, bounds.Max }, matrix, number });
        // The shadow uses the third level, or the last if there are fewer. A quarter of the
        // squared diagonal is the square of half the diagonal: a diagonal of 10 m gives 25.
        if (model.HasShadow)
            tile.Shadows.Add(new { instanceId = ++lastId, matrix, type = "MeshRender",
                meshGUID = $"{model.Name}.{Math.Min(model.Levels.Length - 1, 2)}",
                maxRadiusSqr = bounds.Size.LengthSquared() / 4, number });
        // Null passes this test as well as negative numbers, so unbreakable things get colliders
        // too. Solids takes precedence over the single Solid, and a model with neither gets none.
        // A far material decides the layer before slimness does.
        if (number is not > 0)
            foreach (var solid in model.Solids ?? (model.Solid is { } only ? [only] : []))
                AddCollider(tile, solid, matrix,
                    model.FarMaterial != null ? SmallBuildings : IsSlim(solid) ? Sundries : Default, number: number, tag: model.Surface);
        if (model.Name == "StationRoof")
            tile.Lights.Add(new { instanceId = ++lastId, matrix = Matrix4x4.CreateTranslation(0, 3.5f, 0) * matrix, lightType = "Point",
                color = "#FFE9C4", intensity = 2.5f, range = 13f });
        // The offset stands left of the matrix, so it is applied in the model's space and turns
        // with the lamp. The light carries the lamp's number, so both can be addressed together.
        if (model.Name == "Lamp")
            tile.Lights.Add(new { instanceId = ++lastId, matrix = Matrix4x4.CreateTranslation(0, 5.1f, 1.25f) * matrix, lightType = "Point",
                color = "#FFC27A", intensity = 1.5f, range = 14f, shadows = "Soft", number });
    }

    /// <summary>Returns true for things such as trunks, poles and benches, which don't push the camera aside.</summary>
    static bool IsSlim(Solid solid) => Math.Min(solid.Size.X, solid.Size.Z) < 1.2f;

    /// <summary>
    /// Creates the tile on first use, which is also what causes a file to be written for it.
    /// </summary>
    Tile TileAt(Vector3 place)
    {
        var id = SceneFolder.NodeAt(place.X, place.Z, worldSize, SceneFolder.LastLayer(worldSize));
        return tiles.TryGetValue(id, out var tile) ? tile : tiles[id] = new Tile([], [], [], []);
    }

    /// <summary>
    /// Records a collider in the tile and, for boxes and capsules, in the SolidList. With a mesh
    /// name the caller must add the mesh to the list itself, as AddPavements does.
    /// </summary>
    void AddCollider(Tile tile, Solid solid, Matrix4x4 matrix, int layer, string? mesh = null, int? number = null, string? tag = null)
    {
        if (mesh == null && solid.Radius > 0)
            solids.AddPost(solid.Center, solid.Radius, solid.Size.Y, matrix);
        else if (mesh == null)
            solids.AddBox(Bounds.Around(solid.Center, solid.Size), matrix);
        // Radius of a sphere around the model's origin that holds the collider: a centre 2 m away
        // and a diagonal of 5 m give 4.5, stored squared as 20.25.
        var reach = solid.Center.Length() + solid.Size.Length() / 2;
        tile.Colliders.Add(new
        {
            instanceId = ++lastId,
            matrix,
            meshGUID = mesh,
            type = mesh != null ? "MeshCollider" : solid.Radius > 0 ? "CapsuleCollider" : "BoxCollider",
            radius = solid.Radius,
            height = solid.Size.Y,
            layer,
            tag,
            center = solid.Center,
            size = solid.Size,
            direction = 1,
            maxRadiusSqr = reach * reach,
            number,
        });
    }

    /// <summary>
    /// Must use the same key as TileAt, because AddContacts looks up the tile by it without
    /// creating one.
    /// </summary>
    List<(Vector4, Matrix4x4)> ContactsAt(Vector3 place)
    {
        var id = SceneFolder.NodeAt(place.X, place.Z, worldSize, SceneFolder.LastLayer(worldSize));
        return contacts.TryGetValue(id, out var list) ? list : contacts[id] = [];
    }

    /// <summary>
    /// Adds the dark patches below things. They are shown only nearby; the distance is measured from the middle of the tile.
    /// </summary>
    void AddContacts()
    {
        const float until = 120;
        output.AddText(SceneFolder.Material("Contact"), """{ "shader": "Contact", "blend": "Alpha" }""", MaterialFile.Kind);
        foreach (var (id, things) in contacts)
        {
            // The vertices already lie at their places in the world, so the instance keeps the
            // identity matrix.
            var mesh = GroundContacts.Make(things);
            output.AddMesh(SceneFolder.Mesh($"Contacts{id}"), mesh);
            var instance = new
            {
                instanceId = ++lastId, matrix = Matrix4x4.Identity, meshGUID = $"Contacts{id}",
                gpuInstanceId = batches[$"Contacts{id}"] = batches.Count + 1,
                materialGUID = new[] { "Contact" }, defaultMaterial = true, shadowTag = CastsNone,
            };
            tiles[id].Groups.Add(new
            {
                lods = new[] { new { instances = new[] { instance },
                    screenRelativeTransitionHeight = HeightAt(until) } },
                bounds = new { mesh.Bounds.Min, mesh.Bounds.Max }, matrix = Matrix4x4.CreateTranslation(mesh.Bounds.Center),
            });
        }
    }

    /// <summary>Adds the pavements, which collide as meshes because they have round corners.</summary>
    void AddPavements()
    {
        foreach (var block in plan.Blocks)
        {
            var place = new Vector3(block.Middle.X, 0, block.Middle.Y);
            // Doubled because AddCollider halves the size again: with the farthest corner 50 m
            // from the middle, the size is 100 and the stored squared radius 2500.
            var reach = block.Kerb.Max(corner => Vector2.Distance(corner, block.Middle)) * 2;
            foreach (var (i, (mesh, tag)) in Ground.MakeSolids(block).Index())
            {
                output.AddMesh(SceneFolder.Mesh($"Block{block.Id}.Solid{i}"), mesh);
                solids.AddMesh(mesh, Matrix4x4.CreateTranslation(place));
                AddCollider(TileAt(place), new Solid(Vector3.Zero, new Vector3(reach, 0, 0)), Matrix4x4.CreateTranslation(place), Grounds,
                    $"Block{block.Id}.Solid{i}", tag: tag);
            }
        }
    }

    object Instance(string mesh, MeshData data, string? material, in Placement place, Matrix4x4 matrix)
    {
        var stem = MaterialFor(material, data, place);
        if (!batches.TryGetValue(mesh + stem, out var batch))
            batches[mesh + stem] = batch = batches.Count + 1;
        return new
        {
            instanceId = ++lastId, matrix, meshGUID = mesh, gpuInstanceId = batch, materialGUID = new[] { stem }, defaultMaterial = true,
            shadowTag = CastsNone,
        };
    }

    /// <summary>Returns the material for a copy of a mesh. Materials hold the colours in which copies differ.</summary>
    string MaterialFor(string? kind, MeshData mesh, in Placement place)
    {
        if (kind == Pane)
        {
            if (materials.Add(Pane))
                output.AddText(SceneFolder.Material(Pane),
                    """{ "keywords": ["PANE"], "blend": "Alpha", "colors": { "_BaseColor": "#FFFFFF70" } }""",
                    MaterialFile.Kind);
            return Pane;
        }
        // Collects the colour slots in use as bits: slots 0 and 1 give 3, so only the first colour
        // counts. Leaving unused colours out of the name lets copies that differ only in them
        // share a material and a batch.
        var slots = mesh.Vertices.Aggregate(0, static (slots, vertex) => slots | 1 << vertex.Surface.Slot);
        var first = (slots & 2) != 0 ? Hex(place.First) : null;
        var second = (slots & 4) != 0 ? Hex(place.Second) : null;
        var stem = string.Join('-', new[] { kind == null ? "Plain" : "Far", first, second }.Where(part => part != null));
        if (materials.Add(stem))
            output.AddText(SceneFolder.Material(stem), JsonSerializer.Serialize(new
            {
                keywords = kind == null ? Array.Empty<string>() : ["WINDOWS"],
                palette = new[] { "#" + (first ?? "FFFFFF"), "#" + (second ?? "FFFFFF") },
            }), MaterialFile.Kind);
        return stem;
    }

    /// <summary>Writes one mesh for all houses of a cell, as they look from afar.</summary>
    void WriteFarCells(IReadOnlyList<Model> models)
    {
        var keys = new List<int>();
        var values = new List<object>();
        var bodies = new Bodies(models.Where(static model => model is { FarMaterial: not null, Solid: not null })
            .SelectMany(static model => model.Places.Select(place => (model.Solid!, MatrixOf(place)))));
        // The tile layer itself is excluded. A world of 4096 m has its tiles on layer 7, so cells
        // are made for layers 5 and 6, with least areas of 40 and 10. The layer is part of the
        // cell's key, so mesh names of different layers don't clash.
        for (var layer = SceneFolder.FirstDrawnLayer; layer < SceneFolder.LastLayer(worldSize); layer++)
            foreach (var cell in models.Where(model => model.FarMaterial != null)
                .SelectMany(model => model.Places.Select(place => (Mesh: model.Levels[^1].Mesh, Place: place)))
                .GroupBy(house => SceneFolder.NodeAt(house.Place.Position.X, house.Place.Position.Z, worldSize, layer)))
            {
                var leastArea = LeastArea(SceneFolder.LastLayer(worldSize) - 1 - layer);
                var mesh = Merged.Of(cell.Select(house => (house.Mesh, house.Place, MatrixOf(house.Place))),
                    (mesh, corners, house) => bodies.Show(mesh, corners, house, leastArea));
                output.AddMesh(SceneFolder.Mesh($"Cell{cell.Key}"), mesh);
                // Keys and values are parallel lists, so both must grow together.
                keys.Add(cell.Key);
                values.Add(new { instances = new[]
                    { Instance($"Cell{cell.Key}", mesh, "Far", new Placement(Vector3.Zero), Matrix4x4.Identity) } });
            }
        AddData($"{SceneFolder.Root}/hlodInstance.asset", "HLodInstance", new { hlodKeys = keys, hlodValues = values });
    }

    /// <summary>
    /// Returns the least area in square metres of the triangles that remain visible at a cell's distance: roofs and towers for the smallest
    /// cells, only whole walls for larger ones.
    /// </summary>
    static float LeastArea(int steps) => steps == 0 ? 10 : 40;

    void AddData(string address, string type, object data, string kind = "data")
    {
        // The type is spliced in as the first member by dropping the opening brace of the text.
        // The data must therefore serialize to an object with at least one member, or the comma
        // before the rest would make the JSON invalid.
        var text = JsonSerializer.Serialize(data, json);
        output.AddText(address, $$"""{"$type":"Veyra.Stage.Streaming.{{type}}",{{text[1..]}}""", kind);
    }

    static string Hex(Color32 color) => $"{color.R:X2}{color.G:X2}{color.B:X2}";

    /// <summary>
    /// Vectors are multiplied from the left, so scale comes first, then the turn in degrees, then
    /// the move. Another order would scale or turn the position as well.
    /// </summary>
    static Matrix4x4 MatrixOf(in Placement place) =>
        Matrix4x4.CreateScale(place.Scale) * Matrix4x4.CreateRotationY(place.Turn * Angles.ToRadians)
        * Matrix4x4.CreateTranslation(place.Position);
}
