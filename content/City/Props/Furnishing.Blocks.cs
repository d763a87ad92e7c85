/*
 * Fills the area inside the kerbs, with one Fill method for each use that Furnish tells apart,
 * except green blocks, which it hands straight to Plant. Yards and parks pass one FreeLand through
 * their steps: larger things ask it for room first, then Plant and Sow spread greenery over the
 * rest. The plaza and the landing instead compute fixed places from the block's middle. The car
 * park works from its parking places and also searches the things added so far. All results go
 * into the shared list of things, and the steps of a block share one Random, so reordering them
 * changes what is drawn.
 */
namespace City.Props;

/// <summary>Furnishes the inside of blocks.</summary>
partial class Furnishing
{
    /// <summary>
    /// Asks for 2.5 m of room per plant and stops at the first refusal, leaving the rest of the
    /// count unplanted. About one plant in five is a bush, the others are street trees.
    /// </summary>
    void Plant(FreeLand land, float density, Random random)
    {
        // The product is rounded down: an area of 900 at 0.006 gives 5 plants. The sixth tree is
        // in the draw only one time in three, so its chance is 1/3 × 1/6 = 1/18 per tree, against
        // 17/90 for each of the first five. Tree.Street therefore needs at least six entries.
        for (var left = (int)(land.Area * density); left > 0; left--)
            if (land.Take(2.5f, random) is not { } place)
                return;
            else if (random.Next(5) == 0)
                Add("Bush", place, random, random.Between(0.9f, 1.5f));
            else
                Add(Tree.Street[random.Next(random.Next(3) == 0 ? 6 : 5)].Name, place, random, random.Between(0.9f, 1.45f));
    }

    /// <summary>Adds meadow plants between the things that are there already.</summary>
    void Sow(FreeLand land, float density, Random random)
    {
        // A refused place costs only one plant here; the loop goes on with the rest of its count.
        for (var left = (int)(land.Area * density); left > 0; left--)
            if (land.Take(1.2f, random) is { } place)
                Add("Meadow", place, random, random.Between(0.8f, 1.3f));
    }

    /// <summary>Adds gardens behind the houses, and a shared area in the middle.</summary>
    void FillYard(Block block, Random random)
    {
        // A lookup gives an empty sequence for an unknown key, so a block without houses simply
        // gets no gardens.
        var land = new FreeLand(block, 12, houses[block.Id]);
        // The playground asks first because it needs the widest circle, 5 m, which would be hard
        // to find among gardens and trees.
        AddPlayground(land, random);
        foreach (var house in houses[block.Id])
            AddGarden(house, land, random);
        for (var i = 0; i < 2; i++)
            if (land.Take(2, random) is { } place)
                Add("Lamp", place, random, 0.8f);
        Plant(land, 0.006f, random);
        Sow(land, 0.009f, random);
    }

    void AddPlayground(FreeLand land, Random random)
    {
        if (land.Take(5, random) is not { } middle)
            return;
        // The two stand 5.2 m apart along the world's z axis, however the block is turned. Both
        // face +z, so the sandpit looks at the swing and the swing looks away from it.
        var aside = new Vector2(0, 2.6f);
        Add("Sandpit", middle - aside, aside);
        Add("Swing", middle + aside, aside);
    }

    /// <summary>Adds a garden behind a house: a hedge towards the neighbour, and one thing of its own.</summary>
    void AddGarden(House house, FreeLand land, Random random)
    {
        // Size.X counts as the width of the house and Size.Y as its depth. A house at (0, 0)
        // facing (0, 1) with size (10, 12) gets back = (0, -6) and side = (5, 0), so the hedge
        // goes to (5, -10), behind the corner, and the garden's own thing to (0, -10).
        var back = house.Middle - house.Facing * (house.Size.Y / 2);
        var side = new Vector2(house.Facing.Y, -house.Facing.X) * (house.Size.X / 2);
        if (land.TryTake(back + side - house.Facing * 4, 2.8f))
            Add("Hedge", back + side - house.Facing * 4, house.Facing);
        var place = back - house.Facing * 4;
        if (!house.Design.Style.HasShop || !land.TryTake(place, 2.4f))
            return;
        // Out of eight draws, three give washing, two a bush, and one each a shed, a bench and a
        // cafe. Shed and bench are turned away from the house, towards the yard.
        switch (random.Next(8))
        {
            case 0 or 1 or 2:
                Add("Washing", place, house.Facing, random.Pick(Paints.Flags));
                break;
            case 3:
                Add("Shed", place, -house.Facing, random.Pick(0xAEC2A0, 0xA3BECB, 0xC98B66));
                break;
            case 4:
                Add("Bench", place, -house.Facing);
                break;
            case 5:
                Add("Cafe", place, house.Facing, random.Pick(Paints.Flags));
                break;
            default:
                Add("Bush", place, random, random.Between(0.8f, 1.2f));
                break;
        }
    }

    /// <summary>Adds lamps and benches along the paths to a pavilion, and trees.</summary>
    void FillPark(Block block, Random random)
    {
        const float beside = ParkPaths.HalfWidth + 0.7f, step = 9;
        var land = new FreeLand(block, 9, []);
        Add("Pavilion", block.Middle, Vector2.UnitY);
        // Of the 12 places, 0 and 6 get planters, 3 and 9 lamps, and the other eight benches, all
        // facing the pavilion.
        foreach (var (place, outward, i) in Around(block.Middle, ParkPaths.Round - 1.2f, 12))
            Add((i % 6) switch { 0 => "Planter", 3 => "Lamp", _ => "Bench" }, place, -outward);
        foreach (var (from, to) in ParkPaths.Of(block))
        {
            // Stops the row 3 m before the round place at the far end, so that nothing from a path
            // stands in the ring around the pavilion.
            var length = Vector2.Distance(from, to) - ParkPaths.Round - 3;
            var along = Vector2.Normalize(to - from);
            var right = new Vector2(along.Y, -along.X);
            for (var (at, i) = (9f, 0); at < length; at += step, i++)
            {
                // Integer division changes sides after every second thing: i = 0 and 1 go right, 2
                // and 3 left, 4 and 5 right again. As lamps and benches alternate, each side gets
                // a lamp and then a bench, turned towards the path.
                var way = i / 2 % 2 == 0 ? right : -right;
                Add(i % 2 == 0 ? "Lamp" : "Bench", from + along * at + way * beside, -way);
                // Reserves 1 m around the lamp or bench. This has to come before the playgrounds
                // and plants below, which take their places from the same land.
                land.Keep(from + along * at + way * beside, 1);
            }
        }
        for (var i = 0; i < 2; i++)
            AddPlayground(land, random);
        Plant(land, 0.011f, random);
        Sow(land, 0.009f, random);
    }

    /// <summary>
    /// Furnishes a plaza in rings around its fountain: benches, then trees and cafes, then a market, and trees and lamps near the street.
    /// </summary>
    void FillPlaza(Block block, Random random)
    {
        things.Add(new Thing("Fountain", At(block.Middle), 0));
        // Gives eight benches, four planters and four lamps, so each planter or lamp has a bench
        // on both sides.
        foreach (var (place, outward, i) in Around(block.Middle, 13, 16))
            Add((i % 4) switch { 1 => "Planter", 3 => "Lamp", _ => "Bench" }, place, -outward);
        // Every fourth place holds three cafes side by side, 3.6 m apart, with the middle one
        // moved 1.6 m outwards. The other twelve places hold trees.
        foreach (var (place, outward, i) in Around(block.Middle, 24, 16))
            if (i % 4 != 3)
                Add("Hornbeam", place, random, 1.1f);
            else
                for (var aside = -1; aside <= 1; aside++)
                    Add("Cafe", place + new Vector2(outward.Y, -outward.X) * (aside * 3.6f) + outward * (aside == 0 ? 1.6f : 0), outward,
                        random.Pick(Paints.Coral, Paints.Trim, Paints.Marigold));
        // Each group of eight has five stalls, a gap, a lamp and another gap, which leaves four
        // ways through the market. Neighbouring stalls face opposite ways.
        foreach (var (place, outward, i) in Around(block.Middle, 33.5f, 32))
            if (i % 8 < 5)
                Add("Stall", place, i % 2 == 0 ? outward : -outward, random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold));
            else if (i % 8 == 6)
                Add("Lamp", place, -outward);
        // Odd places get trees, so lamps and benches alternate between them: lamp, tree, bench,
        // tree.
        foreach (var (place, outward, i) in Around(block.Middle, 45, 32))
            if (i % 4 == 0)
                Add("Lamp", place, -outward);
            else if (i % 4 == 2)
                Add("Bench", place, -outward);
            else
                Add("Lime", place, random, random.Between(0.95f, 1.15f));
        // The outermost ring needs 50 m around the middle; no step here compares a place with the
        // block's kerb.
        foreach (var (place, outward, _) in Around(block.Middle, 50, 48))
            Add("Bollard", place, outward);
    }

    /// <summary>Returns places at equal distances on a circle.</summary>
    static IEnumerable<(Vector2 Place, Vector2 Outward, int Number)> Around(Vector2 middle, float radius, int count)
    {
        for (var i = 0; i < count; i++)
        {
            // The half step keeps places off the axes when the count is a multiple of four: a
            // count of 4 gives 45, 135, 225 and 315 degrees. That leaves the straight lines
            // through the middle open.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / count);
            yield return (middle + new Vector2(cos, sin) * radius, new Vector2(cos, sin), i);
        }
    }

    void FillCarPark(Block block, Random random)
    {
        var park = new CarPark(block);
        foreach (var (place, heading, _) in park.Places)
        {
            // Cars stand at pavement height here, whereas those at a kerb use the default height
            // of 0, the road.
            if (random.NextSingle() < 0.7f)
                AddCar(place, heading, random, KerbHeight);
            // The corner that four parking places share has room for a lamp or a tree.
            var corner = place + heading * (CarPark.Length / 2) + new Vector2(heading.Y, -heading.X) * (CarPark.Width / 2);
            // Up to four parking places try the same corner, so the distance test prevents
            // doubles. It also sees the lamps that LineKerb has already placed around the block.
            // The cheap draw comes first, so only one place in five searches the whole list. The
            // else below belongs to the inner if.
            if (random.Next(5) == 0 && !things.Exists(thing => thing.Model is "Lamp" or "Hornbeam"
                && Vector2.Distance(new Vector2(thing.Place.X, thing.Place.Z), corner) < 8))
                if (random.Next(3) == 0)
                    Add("Lamp", corner, heading);
                else
                    Add("Hornbeam", corner, random, 0.85f);
        }
        AddPetrolStation(block, [.. park.Places.Select(static place => place.Place)]);
    }

    /// <summary>Adds a petrol station in the largest free area beside the parking places, if it is large enough.</summary>
    void AddPetrolStation(Block block, Vector2[] taken)
    {
        // Tries a point every 2 m within the bounding box of the block, shrunk by 3 m, and keeps
        // the one with the most room around it. There must be at least one parking place, because
        // Min throws on an empty array of numbers.
        var land = block.Inset(3);
        var least = land.Aggregate(Vector2.Min);
        var most = land.Aggregate(Vector2.Max);
        var best = block.Middle;
        var room = 0f;
        for (var z = least.Y; z < most.Y; z += 2)
            for (var x = least.X; x < most.X; x += 2)
            {
                var place = new Vector2(x, z);
                if (!Polygon.Contains(land, place))
                    continue;
                // The remainder joins the last corner to the first, so the closing side of the
                // polygon is measured too.
                var toEdge = land.Index().Min(corner => Polygon.DistanceTo(corner.Item, land[(corner.Index + 1) % land.Length], place));
                // Room is the smaller of the distance to the edge and that to the nearest parking
                // place, which counts as a circle of half its length. For 12 m to the edge and 9 m
                // to the middle of a place, it is 9 minus half of CarPark.Length. On a tie the
                // earlier point stays.
                if (MathF.Min(toEdge, taken.Min(other => Vector2.Distance(other, place)) - CarPark.Length / 2) is var free && free > room)
                {
                    best = place;
                    room = free;
                }
            }
        // If no point lay inside, room is still 0 and no station is added. Otherwise the station
        // faces the middle of the block.
        if (room > PetrolStation.Reach)
            things.AddRange(PetrolStation.At(At(best), Vector2.Normalize(block.Middle - best)));
    }

    /// <summary>Adds hangars at both ends of the runway's longer side, and aircraft.</summary>
    void FillLanding(Block block)
    {
        var (along, side) = block.LongestSide;
        // Runs once for each end. Multiplying by way mirrors the places along the runway, while
        // hangars stay on one side of it and windsocks and lamps on the other.
        foreach (var (way, color) in new[] { (-1, Paints.Teal), (1, Paints.Coral) })
        {
            Add("Hangar", block.Middle + along * (way * 58) + side * 26, -side, color);
            Add("Hangar", block.Middle + along * (way * 36) + side * 26, -side, Paints.Marigold);
            // The aeroplane stands ready at one end, with nearly the whole runway before it.
            Add("Plane", block.Middle + along * (way * 72) - side * (way * 6), -along * way);
            Add("Windsock", block.Middle + along * (way * 80) - side * 22, along);
            // Gives lamps at 14, 38, 62 and 86 m from the middle, so eight in all, with a gap of
            // 28 m between the two halves.
            for (var at = 14; at < 90; at += 24)
                Add("Lamp", block.Middle + along * (way * at) - side * 29, side);
        }
        things.Add(new Thing("Helicopter", At(block.Middle - side * 20), 40));
        Add("Lorry", block.Middle + side * 26, along);
        Add("Trailer", block.Middle + along * 18 + side * 18, -along, Paints.Coral);
        // The pick-up stands right in front of the trailer, so players only have to back up to couple it.
        things.Add(new Thing("Pickup", At(block.Middle + along * 13 + side * 18), Thing.TurnTo(-along), 1, Paints.Marigold,
            Number: NumberToCome));
        Add("Van", block.Middle + along * 10 + side * 22, along);
    }
}
