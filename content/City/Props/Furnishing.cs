namespace City.Props;

/// Puts trees, lamps, cars and all the rest where they belong.
sealed class Furnishing(ILookup<int, House> houses)
{
    /// How high pavements lie over the road.
    internal const float KerbHeight = 0.15f;

    readonly List<Thing> things = [];

    internal static List<Thing> Make(StreetPlan plan, List<House> houses, KerbPlan kerbs, List<Place> places)
    {
        var work = new Furnishing(houses.ToLookup(house => house.Block));
        foreach (var block in plan.Blocks)
            work.Furnish(block);
        work.UseKerbs(kerbs, [.. places.Where(place => place.Kind == PlaceKind.Police).Select(place => place.Door)]);
        foreach (var junction in plan.Junctions.Where(junction => junction.HasLights))
            work.AddLights(junction);
        foreach (var road in plan.Roads)
            work.HangFlags(road);
        work.AddTrams(plan);
        work.MoorBoats(plan);
        work.LinePromenade(plan);
        return work.things;
    }

    void Furnish(Block block)
    {
        var random = Seeds.For(block.Id, 23);
        for (var i = 0; i < block.Kerb.Length; i++)
        {
            var (from, to) = (block.Kerb[i], block.Kerb[(i + 1) % block.Kerb.Length]);
            LineKerb(from, to, block.Roads[i], random);
        }
        switch (block.Use)
        {
            case BlockUse.Houses:
                Plant(block, 0.0035f, 12, random);
                break;
            case BlockUse.Park:
                Plant(block, 0.011f, 9, random);
                break;
            case BlockUse.Green:
                Plant(block, 0.015f, 4, random);
                break;
            case BlockUse.Plaza:
                FillPlaza(block, random);
                break;
            case BlockUse.CarPark:
                FillCarPark(block, random);
                break;
            case BlockUse.Landing:
                things.Add(new Thing("Helicopter", At(block.Middle), 40));
                things.Add(new Thing("Plane", At(block.Middle + new Vector2(-28, 12)), 75));
                things.Add(new Thing("Lorry", At(block.Middle + new Vector2(30, 14)), 200));
                break;
        }
    }

    /// Every 7.5 m in turn: lamp, tree, nothing, tree. Between them, by chance, what a street needs.
    void LineKerb(Vector2 from, Vector2 to, Road road, Random random)
    {
        const float step = 7.5f, inside = 1.1f;
        var (length, along) = (Vector2.Distance(from, to), Vector2.Normalize(to - from));
        var inward = new Vector2(-along.Y, along.X);
        var tree = Tree.Street[road.Street % Tree.Street.Length].Name;
        var count = (int)((length - 12) / step);
        var start = (length - (count - 1) * step) / 2;
        for (var i = 0; i < count; i++)
        {
            var place = from + along * (start + i * step) + inward * inside;
            if (i % 4 == 0)
                Add("Lamp", place, -inward);
            else if (i % 2 == 1)
                Add(tree, place, random, random.Between(0.85f, 1.15f));
            else if (random.Next(3) == 0)
                Add("Planter", place, inward);
            var between = place + along * (step / 2);
            switch (random.Next(9))
            {
                case 0 or 1:
                    Add("Bench", between, inward);
                    break;
                case 2:
                    Add("Bin", between, inward);
                    break;
                case 3:
                    Add("Hydrant", between, inward);
                    break;
                case 4 when random.Next(2) == 0:
                    Add(random.Pick("Bicycle", "Bicycle", "Scooter", "Motorbike"), between, along, random.Pick(Paints.Coral, Paints.Teal, 0x8FD0B4, Paints.Marigold));
                    break;
            }
        }
    }

    void UseKerbs(KerbPlan kerbs, Vector3[] stations)
    {
        var random = Seeds.For(1, 31);
        foreach (var place in kerbs.Places)
            if (place.Use == KerbUse.Car && stations.Any(door => Vector2.Distance(new Vector2(door.X, door.Z), place.Place) < 22))
                things.Add(new Thing("Police", new Vector3(place.Place.X, 0, place.Place.Y), Thing.TurnTo(place.Heading), 1, 0x1F2C44));
            else if (place.Use == KerbUse.Car)
                AddCar(place.Place, place.Heading, random);
            else if (place.Use == KerbUse.Stop)
            {
                var right = new Vector2(place.Heading.Y, -place.Heading.X);
                Add("Shelter", place.Place + right * 3.4f, -right);
                if (random.Next(2) == 0)
                    things.Add(new Thing("Bus", new Vector3(place.Place.X, 0, place.Place.Y), Thing.TurnTo(place.Heading)));
            }
    }

    void AddCar(Vector2 place, Vector2 heading, Random random, float height = 0)
    {
        var kind = random.Next(24) switch { < 9 => "Saloon", < 16 => "Compact", < 18 => "Sports", < 20 => "Taxi", < 22 => "Pickup", 22 => "Van", _ => "Saloon" };
        var color = kind == "Taxi" ? 0xF2B632 : random.Pick(Paints.Cars);
        things.Add(new Thing(kind, new Vector3(place.X, height, place.Y), Thing.TurnTo(heading), 1, color));
    }

    void Plant(Block block, float density, float edge, Random random)
    {
        var land = Polygon.Inset(block.Kerb, edge);
        var (least, most) = (land.Aggregate(Vector2.Min), land.Aggregate(Vector2.Max));
        var taken = new List<Vector2>();
        var count = (int)(Polygon.Area(land) * density);
        for (var i = 0; i < count * 3 && taken.Count < count; i++)
        {
            var place = new Vector2(random.Between(least.X, most.X), random.Between(least.Y, most.Y));
            if (!Polygon.Contains(land, place) || taken.Exists(other => Vector2.Distance(other, place) < 5) || ParkPaths.IsOnPath(block, place, 2) || houses[block.Id].Any(house => house.IsNear(place, 3.5f)))
                continue;
            taken.Add(place);
            if (random.Next(5) == 0)
                Add("Bush", place, random, random.Between(0.9f, 1.5f));
            else
                Add(Tree.Street[random.Next(random.Next(3) == 0 ? 6 : 5)].Name, place, random, random.Between(0.9f, 1.45f));
        }
    }

    void FillPlaza(Block block, Random random)
    {
        things.Add(new Thing("Fountain", At(block.Middle), 0));
        for (var i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / 16);
            var outward = new Vector2(cos, sin);
            var place = block.Middle + outward * 24;
            if (i % 4 == 3)
                Add("Cafe", place, outward, random.Pick(Paints.Coral, Paints.Trim, Paints.Marigold));
            else
                Add("Hornbeam", place, random, 1.1f);
            if (i % 2 == 0)
                Add("Bench", block.Middle + outward * 14, -outward);
            Add("Bollard", block.Middle + outward * 40, outward);
        }
    }

    void FillCarPark(Block block, Random random)
    {
        var park = new CarPark(block);
        foreach (var (place, heading, _) in park.Places)
            if (random.NextSingle() < 0.7f)
                AddCar(place, heading, random, KerbHeight);
        AddPetrolStation(block, [.. park.Places.Select(static place => place.Place)]);
    }

    /// Where there is most room beside the places to park, if there is enough.
    void AddPetrolStation(Block block, Vector2[] taken)
    {
        var land = block.Inset(3);
        var (least, most) = (land.Aggregate(Vector2.Min), land.Aggregate(Vector2.Max));
        var (best, room) = (block.Middle, 0f);
        for (var z = least.Y; z < most.Y; z += 2)
            for (var x = least.X; x < most.X; x += 2)
            {
                var place = new Vector2(x, z);
                if (!Polygon.Contains(land, place))
                    continue;
                var toEdge = land.Index().Min(corner => Polygon.DistanceTo(corner.Item, land[(corner.Index + 1) % land.Length], place));
                if (MathF.Min(toEdge, taken.Min(other => Vector2.Distance(other, place)) - CarPark.Length / 2) is var free && free > room)
                    (best, room) = (place, free);
            }
        if (room > PetrolStation.Reach)
            things.AddRange(PetrolStation.At(At(best), Vector2.Normalize(block.Middle - best)));
    }

    void AddLights(Junction junction)
    {
        // The first group has green, all others wait.
        var groups = LightPlan.GroupsOf(junction);
        for (var i = 0; i < groups.Length; i++)
        {
            var (red, green) = groups[i] == 0 ? (0x5A2A26, 0x59E08A) : (0xFF4A35, 0x23453A);
            things.Add(new Thing("TrafficLight", LightPlan.LampOf(junction.Arms[i]), Thing.TurnTo(junction.Arms[i].Direction), 1, red, green));
        }
    }

    /// One waits on every sixth road of its loop.
    void AddTrams(StreetPlan plan)
    {
        foreach (var arm in Loops.Tram(plan).Where((_, i) => i % 6 == 2))
        {
            var right = new Vector2(arm.Direction.Y, -arm.Direction.X);
            var place = (arm.Junction.Place + arm.Other.Junction.Place) / 2 + right * (Road.LaneWidth / 2);
            things.Add(new Thing("Tram", new Vector3(place.X, 0, place.Y), Thing.TurnTo(arm.Direction)));
        }
    }

    void MoorBoats(StreetPlan plan)
    {
        var random = Seeds.For(plan.Size, 8);
        for (var x = -plan.Size / 2f + 60; x < plan.Size / 2f - 60; x += 34)
            if (random.Next(3) != 0)
                things.Add(new Thing("Boat", new Vector3(x, Landscape.SeaLevel, plan.Shore - 2.6f), 90 + random.Between(-6, 6), 1, random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold)));
    }

    void LinePromenade(StreetPlan plan)
    {
        var random = Seeds.For(plan.Size, 9);
        var i = 0;
        for (var x = -plan.Size / 2f + 45; x < plan.Size / 2f - 45; x += 9, i++)
        {
            Add(i % 4 == 2 ? "Bush" : "Acacia", new Vector2(x, plan.Shore + Landscape.PromenadeWidth + 4), random, random.Between(0.9f, 1.2f));
            if (i % 3 == 0)
                Add("Lamp", new Vector2(x + 4, plan.Shore + Landscape.PromenadeWidth - 0.6f), -Vector2.UnitY);
            else if (i % 3 == 1)
                Add("Bench", new Vector2(x, plan.Shore + Landscape.PromenadeWidth - 0.8f), -Vector2.UnitY);
        }
    }

    /// Strings of flags across narrow streets.
    void HangFlags(Road road)
    {
        if (road.IsAvenue || road.Points.Length > 2 || Seeds.For(road.Street, 3).Next(2) == 0)
            return;
        var along = road.Start.Direction;
        for (var at = 30f; at < road.Length - 28; at += 24)
            things.Add(new Thing("Flags", new Vector3(road.Points[0].X + along.X * at, 0, road.Points[0].Y + along.Y * at), Thing.TurnTo(along)));
    }

    void Add(string model, Vector2 place, Vector2 facing, int color = 0xFFFFFF) => things.Add(new Thing(model, At(place), Thing.TurnTo(facing), 1, color));

    void Add(string model, Vector2 place, Random random, float scale) => things.Add(new Thing(model, At(place), random.NextSingle() * 360, scale));

    static Vector3 At(Vector2 place) => new(place.X, KerbHeight, place.Y);
}
