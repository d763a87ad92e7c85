/*
 * Adds what depends on the plan as a whole and not on a single block. Make calls these methods
 * after the blocks and kerbs are furnished, and HangFlags relies on that, as it reads the trees
 * from the shared list to keep flags clear of them. The others draw from a Random of their own,
 * made from the plan's size, and walk along the shore or the city's outline. FurnishOutskirts
 * reuses LineKerb for the pavement itself.
 */
namespace City.Props;

/// <summary>Furnishes the surroundings of the blocks: streets, shore, and the edge of the city.</summary>
partial class Furnishing
{
    /// <summary>Adds strings of flags across narrow streets, between houses on both sides and away from trees.</summary>
    void HangFlags(StreetPlan plan)
    {
        const float step = 24, ends = 24;
        // Copied into an array before the loop, because the loop adds to things, and a list can't
        // be changed while it is being enumerated.
        var trees = things.Where(static thing => Array.Exists(Tree.Street, tree => tree.Name == thing.Model))
            .Select(static thing => new Vector2(thing.Place.X, thing.Place.Z)).ToArray();
        foreach (var road in plan.Roads)
        {
            // Only straight roads qualify, as a single direction serves for the whole length. The
            // draw depends on the street alone, so all roads of a street get the same answer.
            if (road.IsAvenue || road.Points.Length > 2 || Seeds.For(road.Street, 3).Next(2) == 0)
                continue;
            var along = road.Start.Direction;
            var middle = (road.Points[0] + road.Points[^1]) / 2;
            var right = new Vector2(along.Y, -along.X);
            // Narrows the trees to those around this road once, so that the test at each metre
            // stays short.
            var near = trees.Where(tree => Vector2.Distance(tree, middle) < road.Length).ToArray();
            House[] walls = [.. houses.SelectMany(static block => block).Where(house => house.Design.WallHeight > Ornaments.FlagHeight
                + 0.5f && Vector2.Distance(house.Middle, middle) < road.Length)];
            // Moves on by 1 m after a failure. After a success the step is added as well, so
            // strings hang at least 25 m apart: a road of 100 m can have them at 24, 49 and 74 m.
            for (var at = ends; at < road.Length - ends; at++)
            {
                var place = road.Points[0] + along * at;
                var one = place + right * Ornaments.FlagReach;
                var other = place - right * Ornaments.FlagReach;
                // A string needs 3 m between its whole line and any tree, and a high enough house
                // 1 m beyond each of its ends.
                if (near.Any(tree => Polygon.DistanceTo(one, other, tree) < 3) || !IsHeld(one + right) || !IsHeld(other - right))
                    continue;
                things.Add(new Thing("Flags", new Vector3(place.X, 0, place.Y), Thing.TurnTo(along)));
                at += step;
            }

            bool IsHeld(Vector2 wall) => Array.Exists(walls, house => house.IsNear(wall, -0.2f));
        }
    }

    void MoorBoats(StreetPlan plan)
    {
        var random = Seeds.For(plan.Size, 8);
        // The berths are evenly spaced, and about one in three stays empty. Boats lie at sea
        // level, turned up to 6 degrees from straight.
        for (var x = -plan.Size / 2f + Quay.FirstBoat; x < plan.Size / 2f - Quay.FirstBoat; x += Quay.BoatSpacing)
            if (random.Next(3) != 0)
                things.Add(new Thing("Boat", new Vector3(x, Landscape.SeaLevel, plan.Shore - 3.7f), 180 + random.Between(-6, 6), 1,
                    random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold)));
    }

    void LinePromenade(StreetPlan plan)
    {
        var random = Seeds.For(plan.Size, 9);
        var i = 0;
        for (var x = -plan.Size / 2f + 45; x < plan.Size / 2f - 45; x += 9, i++)
        {
            // These stand 4 m inland of the promenade, while the lamps and benches below stand
            // just within its inner edge and face the sea, towards -y.
            Add(i % 4 == 2 ? "Bush" : "Acacia", new Vector2(x, plan.Shore + Landscape.PromenadeWidth + 4), random,
                random.Between(0.9f, 1.2f));
            // Lamps come every 27 m, moved 4 m along so that they don't stand in line with a tree.
            // Every third turn adds neither lamp nor bench.
            if (i % 3 == 0)
                Add("Lamp", new Vector2(x + 4, plan.Shore + Landscape.PromenadeWidth - 0.6f), -Vector2.UnitY);
            else if (i % 3 == 1)
                Add("Bench", new Vector2(x, plan.Shore + Landscape.PromenadeWidth - 0.8f), -Vector2.UnitY);
        }
    }

    /// <summary>Furnishes the outermost pavement like that of any street, and adds trees behind it towards the fields.</summary>
    void FurnishOutskirts(StreetPlan plan)
    {
        const float behind = 9, row = 8;
        var random = Seeds.For(plan.Size, 10);
        var edge = plan.Size / 2f - 4;
        for (var i = 0; i < plan.Outline.Length; i++)
        {
            var from = plan.Outline[i];
            var to = plan.Outline[(i + 1) % plan.Outline.Length];
            // Short sides, such as cut corners, get neither kerb furniture nor trees.
            if (Vector2.Distance(from, to) < 20)
                continue;
            // No street belongs to this side, so its index picks the kind of tree. The list of
            // gates is empty.
            LineKerb(from, to, i, [], random);
            var along = Vector2.Normalize(to - from);
            // This is the same turn that LineKerb calls inward. The outline must therefore run so
            // that this side points away from the city, which puts the furniture on the outer
            // pavement.
            var outward = new Vector2(-along.Y, along.X);
            // Leaves out sides that look towards the sea, where LinePromenade plants. A side
            // running along (-1, 0) has outward (0, -1) and is skipped.
            if (outward.Y < -0.5f)
                continue;
            for (var at = 0f; at < Vector2.Distance(from, to); at += row)
            {
                var place = from + along * at + outward * random.Between(behind, behind + 16);
                // Trees stand 9 to 25 m out, which may lie beyond the plan; those less than 4 m
                // from its border are dropped.
                if (MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) < edge)
                    Add(random.Next(4) == 0 ? "Bush" : random.Pick("Lime", "Pear", "Poplar", "Hornbeam"), place, random,
                        random.Between(0.9f, 1.5f));
            }
        }
    }
}
