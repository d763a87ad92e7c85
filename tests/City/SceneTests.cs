/*
 * Makes the scene files of the city and checks that the game's classes can read them, then checks
 * the ground, the arrival row and the quay. Shelf joins both sides: the recipe writes bytes into
 * it, and Read turns them back into assets. Faults of writing and of reading land in the same
 * list. The tests of the ground, the arrival and the quay use the city plan directly and need no
 * shelf.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using City.Maps;
using City.MeshKit;
using City.Scene;
using City.Streets;
using City;
using Content;
using Engine.Assets;
using Engine.Drawing;

namespace CityTests;

public class SceneTests
{
    /// <summary>
    /// The serializer skips fields by default. Two tiles that differ only in their fields would
    /// then give the same text.
    /// </summary>
    static readonly JsonSerializerOptions everything = new() { IncludeFields = true };

    /// <summary>
    /// An id holds the column, plus the row times the tiles in a row, with the layer from bit 27
    /// up. Columns of 64 m count from 1, and a point on a border belongs to the lower one: in a
    /// world of 1024 m, x = 64 is 576 m from the edge and lies in column 9. The edge itself, at
    /// -512, counts as column 1.
    /// </summary>
    [Theory]
    [InlineData(16384, 10, -70, 129 + 127 * 256 | 9 << 27)]
    [InlineData(1024, 100, 100, 671088810)]
    [InlineData(1024, 64, 64, 9 + 9 * 16 | 5 << 27)]
    [InlineData(1024, -512, -512, 1 + 16 | 5 << 27)]
    public void Places_belong_to_the_right_tile(int worldSize, float x, float z, int id) =>
        Assert.Equal(id, SceneFolder.NodeAt(x, z, worldSize, SceneFolder.LastLayer(worldSize)));

    /// <summary>The game's classes must be able to read the recipe's files, with every mesh and material that they name.</summary>
    [Theory]
    [InlineData(1024, 0)]
    [InlineData(2048, 200)]
    public void The_game_reads_the_scene(int worldSize, int leastCells)
    {
        var shelf = new Shelf();
        new CityRecipe(worldSize).Make(shelf);
        // The list must be empty before reading starts, so that faults found at the end come from
        // reading.
        Assert.Empty(shelf.Faults);

        Assert.Equal(worldSize, shelf.Read<SceneInfo>("Scene/City/SceneInfo.asset").width);
        var tiles = shelf.Assets.Keys.Where(address => address.StartsWith("Scene/City/Lods/")).Select(shelf.Read<LodInstance>).ToArray();
        // Writing and reading a tile must lose nothing. The texts are compared because two
        // separate objects wouldn't count as equal by themselves.
        Assert.All(tiles, static tile => Assert.Equal(TextOf(tile), TextOf(TileFile.Read(TileFile.Write(tile)))));
        var cells = shelf.Read<HLodInstance>("Scene/City/hlodInstance.asset");
        Assert.True(cells.hlodKeys.Length >= leastCells);
        Assert.All(cells.hlodKeys, key => Assert.True(cells.TryGetValue(key, out _)));
        var things = tiles.SelectMany(tile => tile.instances).SelectMany(group => group.lods).SelectMany(level => level.instances)
            .Concat(cells.hlodValues.SelectMany(cell => cell.instances)).ToArray();
        Assert.True(things.Length > 20000);
        // Ids must be unique over all tiles and the distant cells together, not just within one
        // tile.
        Assert.Equal(things.Length, things.DistinctBy(thing => thing.instanceId).Count());
        // All levels of detail of a thing share its template, which would otherwise be loaded for each of them.
        var templates = tiles.SelectMany(tile => tile.instances).SelectMany(group => group.lods).SelectMany(level => level.prefabs)
            .ToArray();
        Assert.NotEmpty(templates);
        // There must be as many ids as pairs of prefab and matrix. More ids would mean that equal
        // templates are not shared, fewer that different ones are mixed up.
        Assert.Equal(templates.DistinctBy(one => (one.prefabGUID, one.matrix)).Count(),
            templates.DistinctBy(one => one.instanceId).Count());
        foreach (var thing in things)
        {
            Assert.Contains($"Scene/City/Mesh/{thing.meshGUID}.asset", shelf.Assets);
            Assert.All(thing.materialGUID, material => Assert.Contains($"Scene/City/Material/{material}.mat", shelf.Assets));
        }
        var colliders = tiles.SelectMany(tile => tile.colliders).ToArray();
        Assert.True(colliders.Length > 4000);
        Assert.All(colliders.Where(collider => collider.type == ColliderType.MeshCollider),
            collider => Assert.Contains($"Scene/City/Mesh/{collider.meshGUID}.asset", shelf.Assets));
        Assert.True(tiles.Sum(tile => tile.lights.Count) > 500);
        Assert.Empty(shelf.Faults);
    }

    static string TextOf(LodInstance tile) => JsonSerializer.Serialize(tile, everything);

    /// <summary>
    /// A house of 10 × 20 × 10 m stands beside one of half its height. Each case is a surface of the first house, and whether it is visible
    /// from afar.
    /// </summary>
    [Theory]
    [InlineData("to the street", -5, 0, 20, -1, 0, true)]
    [InlineData("a narrower upper floor", -4, 12, 20, -1, 0, true)]
    [InlineData("between the two", 5, 0, 10, 1, 0, false)]
    [InlineData("over the other's roof", 5, 10, 20, 1, 0, true)]
    [InlineData("partly over it", 5, 0, 20, 1, 0, true)]
    [InlineData("a small thing", -5, 0, 1, -1, 0, false)]
    [InlineData("looking down", 0, 0, 20, 0, -1, false)]
    public void Distant_houses_omit_only_hidden_surfaces(string surface, float x, float from, float to, float normalX, float normalY,
        bool isSeen)
    {
        // The first house spans x from -5 to 5, and the second, 10 m high, touches it at x = 5. So
        // the side at x = 5 is covered up to 10 m and free above.
        Solid Body(float height) => new(new Vector3(0, height / 2, 0), new Vector3(10, height, 10));
        var bodies = new Bodies([(Body(20), Matrix4x4.Identity), (Body(10), Matrix4x4.CreateTranslation(10, 0, 0))]);
        var normal = new Vector3(normalX, normalY, 0);
        Vertex At(float y, float z) => new() { Position = new Vector3(x, y, z), Normal = normal };
        // The triangle has legs of 10 m and of the given height, so its area is five times the
        // height. The small thing has 5 m², which is below the least area of 10.
        var mesh = new MeshData { Vertices = [At(from, -5), At(to, -5), At(to, 5)], Indices = [0, 1, 2] };
        Assert.True(isSeen == bodies.Show(mesh, [0, 1, 2], Matrix4x4.Identity, leastArea: 10), surface);
    }

    /// <summary>Below every place there is something solid, even beyond the city's edge.</summary>
    [Theory]
    [InlineData(1024)]
    [InlineData(4096)]
    public void There_is_solid_ground_everywhere(int worldSize)
    {
        var floors = GroundSolids.Of(CityPlan.Make(worldSize).Streets).Where(solid => !solid.IsWater).Select(solid => solid.Box).ToArray();
        var random = new Random(3);
        for (var i = 0; i < 2000; i++)
        {
            // The points reach 500 m beyond each edge of the world. Y of the flat point stands for
            // Z, and heights are not compared.
            var place = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * (worldSize + 1000);
            Assert.Contains(floors, floor => place.X >= floor.Min.X && place.X <= floor.Max.X && place.Y >= floor.Min.Z
                && place.Y <= floor.Max.Z);
        }
    }

    /// <summary>Players arrive in a row along a pavement, which houses and street furniture leave free.</summary>
    [Theory]
    [InlineData(1024)]
    [InlineData(2048)]
    [InlineData(4096)]
    public void New_players_arrive_at_free_places(int worldSize)
    {
        var plan = CityPlan.Make(worldSize);
        // The second line of the text is the row of arrival. Numbers 2 and 4 are x and z, and 5 to
        // 7 are the angles that give its direction. The height is not used: the points are set at
        // 0.15 m.
        float[] row = [.. CityMap.Arrival(worldSize).Split('\n')[1].Split(',', ' ')
            .Select(static number => float.Parse(number, CultureInfo.InvariantCulture))];
        var along = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(row[5], row[6], row[7])));
        for (var metres = 0; metres < 24; metres++)
        {
            var there = new Vector3(row[2], 0.15f, row[4]) + along * metres;
            var place = new Vector2(there.X, there.Z);
            Assert.Contains(plan.Streets.Blocks, block => Polygon.Contains(block.Kerb, place));
            Assert.DoesNotContain(plan.Houses, house => house.IsNear(place, 0.5f));
            Assert.DoesNotContain(plan.Things.Where(static thing => thing.Model is not ("Flags" or "Marker")),
                thing => Vector3.Distance(thing.Place, there) < 0.8f);
        }
    }

    /// <summary>A player who has fallen into the sea finds a way out nearby, even beyond the city, but none under the land.</summary>
    [Fact]
    public void The_quay_is_closed_except_for_its_ways_out()
    {
        var plan = CityPlan.Make(1024).Streets;
        var floors = GroundSolids.Of(plan).Where(solid => !solid.IsWater).Select(solid => solid.Box).ToArray();
        var ways = Quay.Ways(plan).Select(static place => place.X).ToArray();
        for (var x = -1380f; x < 1380; x++)
        {
            // Below the water line the quay must be solid all along, also at the ways out.
            Assert.Contains(floors, floor => floor.Contains(new Vector3(x, -3, plan.Shore + 0.5f)));
            var away = ways.Min(way => Math.Abs(way - x));
            // Nobody has to swim further than 18.5 m along the quay, except within 40 m of the
            // bridge.
            Assert.True(away <= 18.5f || Math.Abs(x - Landscape.BridgePlace(plan).X) < 40, $"{away} m at {x}");
            var isOpen = away < 1.5f;
            // Less than 1.5 m from a way out nothing solid may stand at this height, and from 2.5
            // m on something must. Between the two both are accepted, as the edge of the opening
            // lies there.
            Assert.True(isOpen != floors.Any(floor => floor.Contains(new Vector3(x, 0.5f, plan.Shore + 0.3f)))
                || away is >= 1.5f and < 2.5f, $"at {x}");
        }
    }

    /// <summary>Keeps the recipe's files and reads them as the game does.</summary>
    sealed class Shelf : IOutput, IDataContext
    {
        public Dictionary<string, byte[]> Assets { get; } = [];

        public List<string> Faults { get; } = [];

        /// <summary>
        /// Adding the same address twice throws, so a recipe that writes a file twice fails the
        /// test. The bytes are copied because a span can't be kept.
        /// </summary>
        public void Add(string address, string kind, ReadOnlySpan<byte> bytes) => Assets.Add(address, bytes.ToArray());

        /// <summary>
        /// Reading has two steps: the asset is made first, and fill then completes it. An address
        /// that the recipe never wrote throws, and a class derived from T is refused.
        /// </summary>
        public T Read<T>(string address) where T : DataAsset
        {
            var asset = DataAsset.Read(Assets[address], this, out var fill);
            fill();
            return Assert.IsType<T>(asset);
        }

        void IOutput.Need(string address, string path, int line) { }

        void IOutput.Fault(string path, int line, string text) => Faults.Add(text);

        /// <summary>
        /// References to other assets stay null, so each file is read alone. The test compares the
        /// names of meshes and materials itself.
        /// </summary>
        Func<object?> IDataContext.Need(string address, Type type, int line) => static () => null;

        void IDataContext.Report(int line, string fault) => Faults.Add(fault);
    }
}
