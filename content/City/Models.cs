/*
 * Builds the meshes and places of the city from its plan, split into the ground (MakeGround) and
 * what stands on it (MakeStanding). Shapes that differ from place to place, such as blocks and
 * road markings, are grouped by ByTile, drawn around the middle of their tile and moved back there
 * by At. Shapes that repeat, such as houses and props, are made once per design or name and get a
 * list of places. MakeStanding drops models that stand nowhere and passes the rest through
 * SeenLongEnough; MakeGround does neither. No state is kept between calls.
 */
namespace City;

/// <summary>Turns the city plan into models. A shape that occurs more than once is one model with many places.</summary>
static class Models
{
    /// <summary>
    /// Distance in metres for a last level that should stay visible from everywhere, as it is far
    /// greater than the size of the city.
    /// </summary>
    const float Forever = 1e9f;

    /// <summary>Returns the lowest layer of the city: streets, land and sea.</summary>
    internal static Model[] MakeGround(CityPlan plan) =>
        [.. MakeLandscape(plan.Streets), .. MakeBlocks(plan.Streets), .. MakeMarkings(plan.Streets), .. MakeRails(plan.Streets),
            MakeGlow(plan)];

    /// <summary>Returns everything that stands on the ground.</summary>
    internal static Model[] MakeStanding(CityPlan plan) =>
        [.. ((Model[])[.. MakeHouses(plan), .. ShopRoom.Models(plan), .. RoofTerrace.Models(plan), .. MakeThings(plan)])
            .Where(static model => model.Places.Length > 0 || model.Vehicles is { Length: > 0 }).Select(SeenLongEnough)];

    /// <summary>Shows each model up to at least 100 m, so that nothing appears suddenly near the camera.</summary>
    static Model SeenLongEnough(Model model) =>
        model with { Levels = [.. model.Levels[..^1], model.Levels[^1] with { Until = MathF.Max(model.Levels[^1].Until, 100) }] };

    /// <summary>
    /// Roads, land and sea are one mesh each in city coordinates and stay visible at any distance.
    /// Only the bridge is drawn around its own origin and then placed.
    /// </summary>
    static Model[] MakeLandscape(StreetPlan plan) =>
    [
        Single("Roads", Landscape.MakeRoads(plan), "City/Late.mat"),
        Single("Land", Landscape.MakeLand(plan), "City/Late.mat"),
        Single("Sea", Landscape.MakeSea(plan), "City/Sea.mat"),
        .. MakeWoods(plan), .. MakeShade(plan),
        .. Quay.MakeWays(plan),
        new("Bridge", [(Landscape.MakeBridge(), Forever)], [new Placement(Landscape.BridgePlace(plan))], HasShadow: false),
    ];

    /// <summary>Returns the trees, bushes and rocks beyond the city, where there are no tiles.</summary>
    static IEnumerable<Model> MakeWoods(StreetPlan plan)
    {
        const float root = 2.5f;
        // The kind of tree follows from the position, through an index below the number of street
        // trees. Grouping by it gives one model for each kind that occurs, so a kind without
        // places yields nothing.
        foreach (var grove in Landscape.PlaceWoods(plan).GroupBy(static place =>
            Tree.Street[Hills.SortAt(place.Position.X, place.Position.Z, Tree.Street.Length)]))
            yield return new Model($"Wood{grove.Key.Name}",
                [(grove.Key.Make(Detail.Middle, root), 45), (grove.Key.Make(Detail.Far, root), 150),
                (grove.Key.Make(Detail.Last, root), 900)], [.. grove], HasShadow: false);
        yield return new Model("WildBush", [(Tree.Bush.Make(Detail.Middle), 45), (Tree.Bush.Make(Detail.Far), 130),
            (Tree.Bush.Make(Detail.Last), 350)], [.. Landscape.PlaceBushes(plan)], HasShadow: false);
        yield return new Model("Boulder", [(Boulder.Make(), 400)], [.. Landscape.PlaceBoulders(plan)], HasShadow: false);
    }

    /// <summary>Returns soft dark patches under the trees, which follow the ground.</summary>
    static IEnumerable<Model> MakeShade(StreetPlan plan)
    {
        // The patch under a tree is a square of 2 × 1.7 = 3.4 m, times the scale of the tree. It
        // floats 8 cm above the ground, because two surfaces at the same height would flicker.
        const float tile = 128, end = 260, reach = 1.7f, above = 0.08f;
        var hills = new Hills(plan);
        // Trees are moved by the middle of their tile but keep their height, since At has height
        // 0. The corners are therefore relative to the tile, and its middle is added again before
        // the hills are asked for the height. Where the land lies lower than the kerb, the kerb's
        // height counts.
        foreach (var (place, trees) in ByTile(Landscape.PlaceWoods(plan),
            static tree => new Vector2(tree.Position.X, tree.Position.Z), tile))
            yield return new Model($"Shade{place.X}_{place.Y}", [(GroundContacts.Make(
                trees.Select(tree => (new Vector4(-reach, -reach, reach, reach), Matrix4x4.CreateScale(tree.Scale)
                    * Matrix4x4.CreateTranslation(tree.Position - At(place).Position))),
                corner => MathF.Max(hills.HeightAt(place.X + corner.X, place.Y + corner.Z), Furnishing.KerbHeight) + above,
                dark: 85), end)],
                [At(place)], SceneFolder.Material("Contact"), HasShadow: false);
    }

    /// <summary>
    /// The mesh must already be in city coordinates, because its only place is the origin.
    /// </summary>
    static Model Single(string name, MeshData mesh, string? material = null) =>
        new(name, [(mesh, Forever)], [new Placement(Vector3.Zero)], material, HasShadow: false);

    /// <summary>Returns the blocks of the city, joined by tiles. The joints of the pavement are drawn only nearby.</summary>
    static IEnumerable<Model> MakeBlocks(StreetPlan plan)
    {
        // 0.71 of the side is about half the diagonal of a tile, the way from its middle to a
        // corner. The finest level thus lasts 60 + 256 × 0.71 ≈ 242 m from the middle, which
        // leaves about 60 m around a block in the corner.
        const float tile = 256, near = 60 + tile * 0.71f, middle = 600, far = 1700;
        foreach (var (place, blocks) in ByTile(plan.Blocks, static block => block.Middle, tile))
        {
            // Each block is moved by its middle minus that of the tile, and the tile's place adds
            // the latter again. A block at (300, 10) belongs to the tile with the middle (384,
            // 128), so it is moved by (-84, -118).
            MeshData Together(Detail detail) =>
                Merged.Of(blocks.Select(block =>
                    (Ground.MakeBlock(block, detail), At(default), Matrix4x4.CreateTranslation(At(block.Middle - place).Position))));
            yield return new Model($"Blocks{place.X}_{place.Y}", [(Together(Detail.Near), near), (Together(Detail.Far), middle),
                (Together(Detail.Last), far)], [At(place)], HasShadow: false);
        }
        // The square root of the area is roughly the width of the block, so that large blocks keep
        // their joints longer: 6400 m² give 60 + 80 = 140 m.
        foreach (var block in plan.Blocks.Where(static block => block.HasPavement))
            yield return new Model($"Joints{block.Id}", [(Ground.MakeJoints(block), 60 + MathF.Sqrt(Polygon.Area(block.Kerb)))],
                [At(block.Middle)], HasShadow: false);
    }

    static IEnumerable<Model> MakeMarkings(StreetPlan plan)
    {
        const float end = 330;
        // A road belongs to the one tile that has its middle, so it is drawn once even if it
        // reaches into other tiles.
        foreach (var (place, roads) in ByTile(plan.Roads, MiddleOf, 128))
        {
            var shaper = new Shaper();
            foreach (var road in roads)
                Ground.DrawMarkings(shaper, road, place);
            yield return new Model($"Markings{place.X}_{place.Y}", [(shaper.ToMesh(), end)], [At(place)], HasShadow: false);
        }
    }

    /// <summary>Groups things by tiles, so that those near each other share a mesh around the middle of their tile.</summary>
    static IEnumerable<(Vector2 Middle, IEnumerable<T> Things)> ByTile<T>(IEnumerable<T> things, Func<T, Vector2> placeOf, float tile) =>
        things.GroupBy(thing => new Vector2(MathF.Floor(placeOf(thing).X / tile) + 0.5f, MathF.Floor(placeOf(thing).Y / tile) + 0.5f)
            * tile)
            .Select(static group => (group.Key, (IEnumerable<T>)group));

    /// <summary>
    /// The Y of a point in the plan is Z in the world. The height is 0, so meshes placed this way
    /// carry their real heights themselves.
    /// </summary>
    static Placement At(Vector2 place) => new(new Vector3(place.X, 0, place.Y));

    static IEnumerable<Model> MakeRails(StreetPlan plan)
    {
        const float end = 160;
        // Pairs each arm with the next one, and the last with the first: a loop of three gives (0,
        // 1), (1, 2) and (2, 0). The numbers are counted over all loops together, which keeps the
        // names of the models distinct.
        foreach (var (number, (arm, next)) in Loops.Trams(plan)
            .SelectMany(static loop => loop.Select((arm, i) => (arm, loop[(i + 1) % loop.Count]))).Index())
        {
            var middle = MiddleOf(arm.Road);
            var shaper = new Shaper().With(0x9A9DA6, SurfaceKind.Metal);
            // A piece consists of the rails along one arm and the curve from its other end into
            // the next arm, so the pieces of a loop follow each other without a gap.
            Ground.DrawRails(shaper, [.. LaneBuilder.PointsAlong(arm, 0), .. LaneBuilder.Curve(arm.Other, 0, next, 0)], middle);
            yield return new Model($"Rails{number}", [(shaper.ToMesh(), end)], [new Placement(new Vector3(middle.X, 0, middle.Y))],
                HasShadow: false);
        }
    }

    /// <summary>
    /// Returns the light on the ground around each lamp at night. Its colour is opaque on paved ground, which reflects it in the rain.
    /// </summary>
    static Model MakeGlow(CityPlan plan)
    {
        const float size = 2.6f, end = 200;
        // The square has sides of 1 and lies around its middle, so the scale of a place is its
        // width in metres.
        var square = new Shaper().Quad(new Vector3(-.5f, -.5f, 0), new Vector3(-.5f, .5f, 0), new Vector3(.5f, .5f, 0),
            new Vector3(.5f, -.5f, 0)).ToMesh();
        var places = plan.Things.Where(thing => thing.Model == "Lamp")
            .Select(lamp => new Placement(Furniture.LampHead(lamp))
            {
                Scale = new Vector3(size), First = Color32.Rgb(0xFFB870).WithAlpha((byte)(IsOnGrass(lamp) ? 0 : 255)),
            });
        return new Model("Glow", [(square, end)], [.. places], "City/Glow.mat", HasShadow: false);

        // The inset cuts the pavement off the block, so a lamp on the pavement counts as paved. So
        // does a lamp on a block with any other use, or on none.
        bool IsOnGrass(Thing lamp) => plan.Streets.Blocks.Exists(block => block.Use is BlockUse.Houses or BlockUse.Green or BlockUse.Park
            && Polygon.Contains(block.Inset(block.PavementWidth), new Vector2(lamp.Place.X, lamp.Place.Z)));
    }

    /// <summary>
    /// This is halfway on the straight line between both junctions. It serves as key of a tile and
    /// as local origin, so it needn't lie on the road.
    /// </summary>
    static Vector2 MiddleOf(Road road) => (road.Start.Junction.Place + road.End.Junction.Place) / 2;

    /// <summary>
    /// Designs are built on several threads, so HouseModel.Make must not change shared data;
    /// AsOrdered keeps the models in the order of the plan. Colours belong to the place, so houses
    /// of one design share meshes even if their walls differ. The front is at z = 0 and the house
    /// reaches back to -Depth: with a height of 12 and a depth of 10, the middle of the box is (0,
    /// 6, -5).
    /// </summary>
    static IEnumerable<Model> MakeHouses(CityPlan plan) =>
        plan.Houses.GroupBy(house => house.Design).AsParallel().AsOrdered().Select(group => new Model(
            group.Key.Name,
            [
                (HouseModel.Make(group.Key, Detail.Near), 38),
                (HouseModel.Make(group.Key, Detail.Middle), group.Key.Style.HasShop ? 115 : 75),
                (HouseModel.Make(group.Key, Detail.Far), 300), (HouseModel.Make(group.Key, Detail.Last), Forever),
            ],
            [.. group.Select(house => new Placement(new Vector3(house.Place.X, Furnishing.KerbHeight, house.Place.Y), Vector3.One,
                house.Turn, Color32.Rgb(house.WallColor), Color32.Rgb(house.AccentColor)))],
            FarMaterial: "City/FarWalls.mat",
            Solid: new Solid(new Vector3(0, group.Key.Height / 2, -group.Key.Style.Depth / 2),
                new Vector3(group.Key.Width, group.Key.Height, group.Key.Style.Depth)),
            Solids: [.. WallsOf(group.Key), .. ShopFront.AwningOf(group.Key)]));

    /// <summary>
    /// A house with a room needs separate walls, as a single box would fill the room; all others
    /// are one box.
    /// </summary>
    static IEnumerable<Solid> WallsOf(HouseDesign design) => design.HasRoom ? ShopRoom.WallsOf(design) :
        [new Solid(new Vector3(0, design.Height / 2, -design.Style.Depth / 2),
            new Vector3(design.Width, design.Height, design.Style.Depth))];

    /// <summary>
    /// Things and shapes are matched by name alone. A shape whose name isn't in the plan gets an
    /// empty list of places, and a thing whose name fits no shape here is skipped without an error.
    /// </summary>
    internal static IEnumerable<Model> MakeThings(CityPlan plan)
    {
        var places = plan.Things.ToLookup(static thing => thing.Model, PlaceOf);
        var vehicles = plan.Vehicles.ToLookup(static thing => thing.Model, static thing => (PlaceOf(thing), thing.Number));
        // The bush takes the same path as the trees. Whatever has no trunk gets no collider, so
        // people can pass through it.
        foreach (var tree in Tree.Street.Append(Tree.Bush))
            yield return new Model(tree.Name, [(tree.Make(Detail.Near), 17), (tree.Make(Detail.Middle), 60), (tree.Make(Detail.Far), 150),
                (tree.Make(Detail.Last), 700)], [.. places[tree.Name]], Solid: tree.Trunk > 0 ? Solid.Post(0.2f, tree.Trunk) : null,
                Surface: SurfaceTags.Wood);
        // Each sign adds three props. Distinct keeps two houses with the same sign from adding
        // models of the same name twice, and the sorting makes the order independent of that of
        // the houses.
        Prop[] props = [.. Furniture.All, .. PetrolStation.Parts, .. Garden.All, .. Yard.All, .. Airfield.All, Ornaments.Flags,
            Ornaments.Fountain,
            Ornaments.Stall, TramIsland.Prop, TwoWheelers.Bicycle, TwoWheelers.Scooter,
            TwoWheelers.Motorbike, Craft.Boat, Craft.Plane, Craft.Helicopter, Trailer.Prop,
            .. plan.Houses.Select(house => house.Sign).Where(sign => sign != "").Distinct().Order()
            .SelectMany(sign => new[] { ShopFront.Letters(sign), ShopDisplay.For(sign), ShopDisplay.Shelf(sign) })];
        // The distance at index i goes with the Detail of value i, so the order of Levels must
        // follow that of the enum. A prop with two distances gets just the first two details.
        foreach (var prop in props)
            yield return new Model(prop.Name, [.. prop.Levels.Select((until, i) => (prop.Make((Detail)i), until))], [.. places[prop.Name]],
                Solid: prop.Solid, Surface: prop.Surface, Effect: prop == Ornaments.Fountain ? "Effects/Fountain.prefab" : null,
                Vehicles: [.. vehicles[prop.Name]]);
        // The pane takes its places from the shelter, so both stand together. It is a model of its
        // own because it has another material and no shadow.
        yield return new Model(Furniture.ShelterPane.Name, [(Furniture.ShelterPane.Make(Detail.Near), Furniture.ShelterPane.Levels[0])],
            [.. places[Furniture.Shelter.Name]], SceneWriter.Pane, HasShadow: false);
        // The collider is a box around the mesh, for which the coarse mesh is enough.
        foreach (var (name, make) in new (string, Func<Detail, MeshData>)[]
            { ("Van", static detail => CoachModel.MakeVan(detail)), ("Lorry", static detail => CoachModel.MakeLorry(detail)) })
            yield return new Model(name, [(make(Detail.Near), 14), (make(Detail.Middle), 45), (make(Detail.Far), 300)], [.. places[name]],
                Solid: Solid.Box(make(Detail.Far).Bounds), Surface: SurfaceTags.Metal);
        // Places come from the things of the plan and Vehicles from its numbered vehicles. Either
        // of them is enough for the car to pass the filter in MakeStanding.
        foreach (var car in CarShape.All)
            yield return new Model(car.Name,
                [(CarModel.Make(car, Detail.Near), 9), (CarModel.Make(car, Detail.Middle), 27), (CarModel.Make(car, Detail.Far), 65),
                    (CarModel.Make(car, Detail.Last), 250)], [.. places[car.Name]],
                    Solid: Solid.Box(CarModel.Make(car, Detail.Last).Bounds), Surface: SurfaceTags.Metal,
                    Vehicles: [.. vehicles[car.Name]]);

        static Placement PlaceOf(Thing thing) =>
            new(thing.Place, new Vector3(thing.Scale), thing.Turn, Color32.Rgb(thing.First), Color32.Rgb(thing.Second));
    }
}
