namespace City;

/// Draws what a plan holds. Everything that occurs more than once is one model with many places.
static class Models
{
    const float Forever = 1e9f;

    static readonly Color32 white = new(255, 255, 255);

    internal static IEnumerable<Model> Make(CityPlan plan) =>
        [.. MakeLandscape(plan.Streets), .. MakeGround(plan.Streets), .. MakeMarkings(plan.Streets), .. MakeRails(plan.Streets), .. MakeHouses(plan), .. MakeThings(plan)];

    static Model[] MakeLandscape(StreetPlan plan) =>
    [
        Single("Roads", Landscape.MakeRoads(plan), "City/Late.mat"),
        Single("Land", Landscape.MakeLand(plan), "City/Late.mat"),
        Single("Sea", Landscape.MakeSea(plan), "City/Sea.mat"),
        new("Hill", [(Landscape.MakeHill(), Forever)], [.. Landscape.PlaceHills(plan)], "City/Late.mat", HasShadow: false),
        new("Bridge", [(Landscape.MakeBridge(), Forever)], [new Placement(Landscape.BridgePlace(plan))], HasShadow: false),
    ];

    static Model Single(string name, MeshData mesh, string? material = null) =>
        new(name, [(mesh, Forever)], [new Placement(Vector3.Zero)], material, HasShadow: false);

    static IEnumerable<Model> MakeGround(StreetPlan plan) =>
        from block in plan.Blocks
        let near = 60 + MathF.Sqrt(Polygon.Area(block.Kerb))
        select new Model($"Block{block.Id}", [(Ground.MakeBlock(block, Detail.Near), near), (Ground.MakeBlock(block, Detail.Far), Forever)],
            [new Placement(new Vector3(block.Middle.X, 0, block.Middle.Y))], HasShadow: false);

    /// Roads near each other share a mesh.
    static IEnumerable<Model> MakeMarkings(StreetPlan plan)
    {
        const float tile = 128, end = 330;
        foreach (var group in plan.Roads.GroupBy(road => (X: MathF.Floor(MiddleOf(road).X / tile), Z: MathF.Floor(MiddleOf(road).Y / tile))))
        {
            var middle = new Vector2(group.Key.X + 0.5f, group.Key.Z + 0.5f) * tile;
            var shaper = new Shaper();
            foreach (var road in group)
                Ground.DrawMarkings(shaper, road, middle);
            yield return new Model($"Markings{group.Key.X}_{group.Key.Z}", [(shaper.ToMesh(), end)], [new Placement(new Vector3(middle.X, 0, middle.Y))], HasShadow: false);
        }
    }

    static IEnumerable<Model> MakeRails(StreetPlan plan)
    {
        const float end = 160;
        var loop = Loops.Tram(plan);
        for (var i = 0; i < loop.Count; i++)
        {
            var (arm, next) = (loop[i], loop[(i + 1) % loop.Count]);
            var middle = MiddleOf(arm.Road);
            var shaper = new Shaper().With(0x9A9DA6, SurfaceKind.Metal);
            Ground.DrawRails(shaper, [.. LaneBuilder.PointsAlong(arm, 0), .. LaneBuilder.Curve(arm.Other, 0, next, 0)], middle);
            yield return new Model($"Rails{i}", [(shaper.ToMesh(), end)], [new Placement(new Vector3(middle.X, 0, middle.Y))], HasShadow: false);
        }
    }

    static Vector2 MiddleOf(Road road) => (road.Start.Junction.Place + road.End.Junction.Place) / 2;

    static IEnumerable<Model> MakeHouses(CityPlan plan) =>
        plan.Houses.GroupBy(house => house.Design).AsParallel().AsOrdered().Select(group => new Model(
            group.Key.Name,
            [
                (HouseModel.Make(group.Key, Detail.Near), 42), (HouseModel.Make(group.Key, Detail.Middle), group.Key.Style.HasShop ? 115 : 75),
                (HouseModel.Make(group.Key, Detail.Far), 300), (HouseModel.Make(group.Key, Detail.Last), Forever),
            ],
            [.. group.Select(house => new Placement(new Vector3(house.Place.X, Furnishing.KerbHeight, house.Place.Y), Vector3.One, house.Turn, Color32.Rgb(house.WallColor), Color32.Rgb(house.AccentColor)))],
            FarMaterial: "City/FarWalls.mat"));

    static IEnumerable<Model> MakeThings(CityPlan plan)
    {
        var places = plan.Things.ToLookup(thing => thing.Model, thing =>
            new Placement(thing.Place, new Vector3(thing.Scale), thing.Turn, Color32.Rgb(thing.First), Color32.Rgb(thing.Second)));
        foreach (var tree in Tree.Street.Append(Tree.Bush))
            yield return new Model(tree.Name, [(tree.Make(Detail.Near), 17), (tree.Make(Detail.Middle), 60), (tree.Make(Detail.Far), 150), (tree.Make(Detail.Last), 700)], [.. places[tree.Name]]);
        Prop[] props = [.. Furniture.All, Ornaments.Flags, Ornaments.Fountain, TwoWheelers.Bicycle, TwoWheelers.Scooter, TwoWheelers.Motorbike, Craft.Boat, Craft.Plane, Craft.Helicopter];
        foreach (var prop in props)
            yield return new Model(prop.Name, [.. prop.Levels.Select((until, i) => (prop.Make((Detail)i), until))], [.. places[prop.Name]]);
        foreach (var (name, make) in new (string, Func<Detail, MeshData>)[] { ("Van", CoachModel.MakeVan), ("Bus", CoachModel.MakeBus), ("Tram", CoachModel.MakeTram), ("Lorry", CoachModel.MakeLorry) })
            yield return new Model(name, [(make(Detail.Near), 14), (make(Detail.Middle), 45), (make(Detail.Far), 300)], [.. places[name]]);
        foreach (var car in CarShape.All)
            yield return new Model(car.Name, [(CarModel.Make(car, Detail.Near), 9), (CarModel.Make(car, Detail.Middle), 27), (CarModel.Make(car, Detail.Far), 65), (CarModel.Make(car, Detail.Last), 250)], [.. places[car.Name]]);
    }
}
