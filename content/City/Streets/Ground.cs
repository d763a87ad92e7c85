/*
 * Turns blocks, roads and rails from plan coordinates into meshes, where the plan's y becomes z.
 * MakeBlock, MakeJoints and MakeSolids return the visible ground, the paving joints and the
 * colliders of a block, relative to its middle, while DrawMarkings and DrawRails add to a shaper
 * of the caller, relative to a given origin. Nearly everything goes through a few helpers: RingOf
 * and Fill for areas, Strip and Disc for flat paint. Paint lies in layers some millimetres apart,
 * and a new layer needs a height of its own or it will flicker against its neighbours. With
 * changes the shaper's current paint, so the order of calls matters.
 */
namespace City.Streets;

/// <summary>
/// Draws the ground. The road is one plane, and blocks with a bevelled kerb lie on it, so that junctions need no shapes of their own.
/// </summary>
static class Ground
{
    const float Height = Furnishing.KerbHeight;
    const int Joint = 0xC6B498;

    /// <summary>Makes the mesh of a block, relative to the block's middle.</summary>
    internal static MeshData MakeBlock(Block block, Detail detail)
    {
        // The coarsest level has a separate method, as it does without rounding, bevel and
        // markings.
        if (detail == Detail.Last)
            return MakeFarBlock(block);
        var shaper = new Shaper().With(Paints.Kerb);
        // Near blocks get a bevel in two steps, others in one. Lofting joins points of equal
        // index, which works because Inset returns the same number of points for any distance.
        // Both variants end at 0.34, where the pavement or the lawn begins.
        if (detail == Detail.Near)
            shaper.Loft([Ring(block.Inset(0), 0), Ring(block.Inset(0.03f), Height * 0.7f), Ring(block.Inset(0.10f), Height),
                Ring(block.Inset(0.34f), Height)]);
        else
            shaper.Loft([Ring(block.Inset(0), 0), Ring(block.Inset(0.05f), Height), Ring(block.Inset(0.34f), Height)]);
        if (block.HasPavement)
            shaper.With(Paints.Pavement).Loft([Ring(block.Inset(0.34f), Height), Ring(block.Inset(block.PavementWidth), Height)]);
        // The filling starts exactly where the ring before it ends: at the pavement's inner edge,
        // or at the kerb's inner edge if there is no pavement. Another distance would leave a gap
        // or an overlap.
        Fill(shaper.With(ColorOf(block)), block.Inset(block.HasPavement ? block.PavementWidth : 0.34f), block.Middle, Height);
        if (block.Use is BlockUse.Park or BlockUse.Green)
            Mow(shaper.With(0x98B968), block);
        if (block.Use == BlockUse.Houses)
            PaveCorners(shaper.With(Paints.Pavement), block);
        foreach (var (from, to) in ParkPaths.Of(block))
            Strip(shaper.With(0xE0D0B4), from - block.Middle, to - block.Middle, ParkPaths.HalfWidth, Height + 0.02f);
        switch (block.Use)
        {
            case BlockUse.Plaza:
                DrawRings(shaper);
                break;
            case BlockUse.Park:
                // The round place lies one centimetre above the paths, so it covers their ends
                // where they meet in the middle. The default place is the block's middle, as the
                // mesh is relative to it.
                Disc(shaper.With(0xE0D0B4), default, ParkPaths.Round, Height + 0.03f);
                break;
            case BlockUse.CarPark:
                DrawCarPark(shaper, new CarPark(block));
                break;
            case BlockUse.Landing:
                DrawLanding(shaper, block);
                break;
        }
        return shaper.ToMesh();

        Vector3[] Ring(Vector2[] points, float height) => RingOf(block, points, height);
    }

    /// <summary>Draws the stripes of a mown lawn.</summary>
    static void Mow(Shaper shaper, Block block)
    {
        const float width = 2.4f;
        var lawn = block.Inset(block.HasPavement ? block.PavementWidth : 0.34f);
        var (along, inward) = block.LongestSide;
        // The greatest distance of a lawn corner from the middle, measured across the stripes, so
        // the stripes cover the whole lawn.
        var reach = lawn.Max(point => MathF.Abs(Vector2.Dot(point - block.Middle, inward)));
        // A stripe is drawn and one of the same width is left out, hence the double step. With a
        // reach of 10, the stripes lie at -8.8, -4, 0.8 and 5.6.
        for (var at = -reach + width / 2; at < reach; at += width * 2)
        {
            var line = block.Middle + inward * at;
            var ends = new List<float>();
            for (var i = 0; i < lawn.Length; i++)
            {
                var (from, side) = (lawn[i], lawn[(i + 1) % lawn.Length] - lawn[i]);
                var (before, after) = (Vector2.Dot(from - line, inward), Vector2.Dot(from + side - line, inward));
                // A side crosses the line if its ends lie on different sides of it. Zero counts as
                // positive, so a corner exactly on the line isn't counted twice for one crossing.
                // With distances 3 and -1 the crossing is at 3 / 4 of the side. The divisor can't
                // be 0, since the signs differ.
                if (before < 0 != after < 0)
                    ends.Add(Vector2.Dot(from + side * (before / (before - after)) - line, along));
            }
            // The sorted crossings alternate between entering and leaving the lawn, so each pair
            // bounds a stretch of grass, even if the outline has a notch.
            ends.Sort();
            for (var i = 1; i < ends.Count; i += 2)
                if (ends[i] - ends[i - 1] > width * 2)
                    Strip(shaper, line + along * (ends[i - 1] + width / 2) - block.Middle,
                        line + along * (ends[i] - width / 2) - block.Middle,
                        width / 2, Height + 0.005f);
        }
    }

    /// <summary>Paves the corners of a block, where the side walls of houses are farther from the kerb.</summary>
    static void PaveCorners(Shaper shaper, Block block)
    {
        const float reach = 12;
        // This line lies 0.4 metres nearer to the kerb than the pavement's inner edge, so the
        // patches overlap the pavement and no grass shows between.
        var corners = Polygon.Inset(block.Kerb, Parcels.Pavement + 1);
        for (var i = 0; i < corners.Length; i++)
        {
            var corner = corners[i];
            var before = corners[(i + corners.Length - 1) % corners.Length] - corner;
            var after = corners[(i + 1) % corners.Length] - corner;
            // Patches reach 12 metres along both sides, so on a side shorter than 24 metres those
            // of two corners would overlap.
            if (MathF.Min(before.Length(), after.Length()) < reach * 2)
                continue;
            var one = Vector2.Normalize(before) * reach;
            var other = Vector2.Normalize(after) * reach;
            // The patch is a parallelogram along the two sides, so it also fits corners without a
            // right angle.
            shaper.Floor(At(corner), At(corner + one), At(corner + one + other), At(corner + other));
        }

        Vector3 At(Vector2 place) => new(place.X - block.Middle.X, Height + 0.003f, place.Y - block.Middle.Y);
    }

    /// <summary>Makes a coarse block for great distances, with sharp corners and without paint.</summary>
    static MeshData MakeFarBlock(Block block)
    {
        var shaper = new Shaper();
        // Sharp corners save points, and the surface stays flat at kerb height without a wall down
        // to the road.
        var inner = Polygon.Inset(block.Kerb, block.HasPavement ? block.PavementWidth : 0);
        if (block.HasPavement)
            shaper.With(Paints.Pavement).Loft([RingOf(block, block.Kerb, Height), RingOf(block, inner, Height)]);
        Fill(shaper.With(ColorOf(block)), inner, block.Middle, Height);
        // Paths lie ten centimetres above the ground instead of two, because depth is less exact
        // at great distances and thin layers would flicker.
        foreach (var (from, to) in ParkPaths.Of(block))
            Strip(shaper.With(0xE0D0B4), from - block.Middle, to - block.Middle, ParkPaths.HalfWidth, Height + 0.1f);
        return shaper.ToMesh();
    }

    /// <summary>
    /// Houses, greens and parks fall through to grass. MakeSolids compares this colour with grass
    /// to decide whether a block has a lawn, so a new colour here also changes the colliders.
    /// </summary>
    static int ColorOf(Block block) => block.Use switch
    {
        BlockUse.Plaza => 0xCDBA9C,
        BlockUse.CarPark or BlockUse.Landing => Paints.Asphalt,
        _ => Paints.Grass,
    };

    /// <summary>Makes the colliders of a block, relative to its middle: kerb and pavement, the lawn, and the paths on it.</summary>
    internal static IEnumerable<(MeshData Mesh, string Tag)> MakeSolids(Block block)
    {
        // Paths and patterns are up to two centimetres higher than the ground between them.
        var height = block.Use is BlockUse.Houses or BlockUse.Green ? Height : Height + 0.01f;
        // The number of meshes follows from this: only stone for plazas, car parks and landings,
        // stone and lawn for houses and greens, and a third mesh with paths for parks. The method
        // is an iterator, so each mesh is made only when the caller asks for it.
        var hasLawn = ColorOf(block) == Paints.Grass;
        // The inner edge of the stone. Without a lawn, the stone fills the whole block from the
        // top of the kerb; otherwise it stops where the grass begins, so that the two colliders
        // don't overlap.
        var edge = !hasLawn ? 0.05f : block.HasPavement ? block.PavementWidth : 0.34f;
        var stone = new Shaper().With(Paints.Kerb).Loft([RingOf(block, block.Inset(0), 0), RingOf(block, block.Inset(0.05f), height)]);
        if (hasLawn)
            stone.Loft([RingOf(block, block.Inset(0.05f), height), RingOf(block, block.Inset(edge), height)]);
        else
            Fill(stone, block.Inset(edge), block.Middle, height);
        yield return (stone.ToMesh(), "");
        if (!hasLawn)
            yield break;
        var lawn = new Shaper().With(Paints.Grass);
        Fill(lawn, block.Inset(edge), block.Middle, height);
        yield return (lawn.ToMesh(), SurfaceTags.Grass);
        if (block.Use != BlockUse.Park)
            yield break;
        // Paths have their own collider one centimetre above the lawn, so that things on a path
        // touch it first and get its tag.
        var paths = new Shaper().With(Paints.Kerb);
        foreach (var (from, to) in ParkPaths.Of(block))
            Strip(paths, from - block.Middle, to - block.Middle, ParkPaths.HalfWidth, height + 0.01f);
        Disc(paths, default, ParkPaths.Round, height + 0.01f);
        yield return (paths.ToMesh(), SurfaceTags.Sand);
    }

    /// <summary>
    /// Kerbs run counter-clockwise in the plan. The order is reversed so that the lofted faces look
    /// outwards and up, as faces can't be seen from behind.
    /// </summary>
    static Vector3[] RingOf(Block block, Vector2[] points, float height) =>
        [.. points.Reverse().Select(point => new Vector3(point.X - block.Middle.X, height, point.Y - block.Middle.Y))];

    /// <summary>Draws the markings of a road, relative to <paramref name="origin"/> and two centimetres above the road.</summary>
    internal static void DrawMarkings(Shaper shaper, Road road, Vector2 origin)
    {
        const float height = 0.02f, line = 0.07f;
        shaper.With(Paints.Marking);
        foreach (var arm in new[] { road.Start, road.End })
            if (arm.HasCrosswalk)
                DrawCrosswalk(shaper, arm, origin, height);
        // DrawDetails changes the paint for the manhole covers and leaves it at the marking
        // colour, which the lines below rely on.
        DrawDetails(shaper, road, origin, height);
        // Avenues have a solid double line in the middle and a dashed line on each side between
        // the lanes. Other roads have a single dashed line.
        var offsets = road.IsAvenue ? new[] { -Road.LaneWidth, -0.14f, 0.14f, Road.LaneWidth } : [0];
        foreach (var offset in offsets)
        {
            // The exact comparison works because the offsets come from the same constants.
            var isDashed = MathF.Abs(offset) is 0 or Road.LaneWidth;
            var left = road.Start.StopCut + 0.3f;
            var end = road.Length - road.End.StopCut - 0.3f;
            while (left < end)
            {
                // Dashes are 3 metres long and start every 7 metres, and the last one is cut off
                // at the end. From 10 to 30 this gives 10 to 13, 17 to 20 and 24 to 27.
                var right = isDashed ? MathF.Min(left + 3, end) : end;
                // A solid line is one strip on a straight road. On a road with bends it is split
                // into pieces of up to 6 metres, so that it follows the curve instead of cutting
                // across.
                if (!isDashed && road.Points.Length > 2)
                    right = MathF.Min(left + 6, end);
                var from = PlaceAt(road, left);
                var to = PlaceAt(road, right);
                Strip(shaper, from.Place + from.Right * offset - origin, to.Place + to.Right * offset - origin, line, height);
                left = isDashed ? left + 7 : right;
            }
        }
    }

    /// <summary>Draws manhole covers, and an arrow on each lane before the traffic lights of avenues.</summary>
    static void DrawDetails(Shaper shaper, Road road, Vector2 origin, float height)
    {
        const float spacing = 34;
        // Seeded with the road's number, so the covers depend on the road and not on the order in
        // which roads are drawn.
        var random = Seeds.For(road.Id, 6);
        for (var at = road.Start.StopCut + random.Between(4, spacing); at < road.Length - road.End.StopCut; at += spacing)
        {
            var (place, right) = PlaceAt(road, at);
            var cover = place + right * ((random.Next(2) == 0 ? 1 : -1) * (road.HalfWidth - 2.4f - Road.LaneWidth * 0.45f)) - origin;
            DrawManhole(shaper, cover, right, height);
        }
        // The covers have left their own paint, so the marking colour is set again, for the arrows
        // and for the lines that DrawMarkings draws afterwards.
        shaper.With(Paints.Marking);
        foreach (var arm in new[] { road.Start, road.End })
            for (var lane = 0; lane < road.Lanes && road.IsAvenue && arm.HasCrosswalk; lane++)
            {
                var right = new Vector2(arm.Direction.Y, -arm.Direction.X);
                // Traffic towards the junction is on the arm's left, hence the minus. Lane 0 is
                // next to the middle of the road. The tip is 3.5 metres before the stop line and
                // the shaft extends away from the junction, so the arrow points at it.
                var tip = arm.Junction.Place + arm.Direction * (arm.StopCut + 3.5f) - right * ((lane + 0.5f) * Road.LaneWidth) - origin;
                Strip(shaper, tip + arm.Direction * 1.2f, tip + arm.Direction * 3.4f, 0.09f, height);
                var left = right * 0.38f;
                // The head is 1.3 metres long, while the shaft starts 1.2 metres behind the tip,
                // so they overlap a little and leave no gap.
                var foot = tip + arm.Direction * 1.3f;
                shaper.Triangle(new Vector3(tip.X, height, tip.Y), new Vector3(foot.X + left.X, height, foot.Y + left.Y),
                    new Vector3(foot.X - left.X, height, foot.Y - left.Y));
            }
    }

    /// <summary>Draws a lid with ribs in a light frame, which can't be mistaken for a shadow.</summary>
    static void DrawManhole(Shaper shaper, Vector2 middle, Vector2 along, float height)
    {
        const float lid = 0.36f, frame = 0.43f;
        const int iron = 0x4B4E59, worn = 0xA3A19C;
        var foot = new Vector3(middle.X, height, middle.Y);
        shaper.With(iron).Lathe(foot, 12, (lid, 0), (0, 0.001f));
        shaper.With(worn).Lathe(foot, 12, (frame, 0), (lid, 0));
        var across = new Vector2(along.Y, -along.X);
        for (var rib = -2; rib <= 2; rib++)
        {
            var aside = rib * lid / 3;
            // Half the length of the chord at this distance from the middle, less 5 centimetres,
            // so that ribs stay inside the round lid: 0.31 for the middle rib and about 0.22 for
            // the outer ones.
            var half = along * (MathF.Sqrt(lid * lid - aside * aside) - 0.05f);
            Strip(shaper, middle + across * aside - half, middle + across * aside + half, 0.025f, height + 0.004f);
        }
    }

    internal static void DrawRails(Shaper shaper, List<Waypoint> way, Vector2 origin)
    {
        const float gauge = 1.435f, half = 0.05f, height = 0.015f;
        for (var i = 1; i < way.Count; i++)
        {
            var from = new Vector2(way[i - 1].Position.X, way[i - 1].Position.Z);
            var to = new Vector2(way[i].Position.X, way[i].Position.Z);
            // Points that nearly coincide have no usable direction, and normalizing a zero vector
            // gives invalid numbers.
            if (Vector2.Distance(from, to) < 0.1f)
                continue;
            var right = Vector2.Normalize(to - from);
            right = new Vector2(right.Y, -right.X) * (gauge / 2);
            // The rails lie half a gauge to either side of the way. They are 5 millimetres lower
            // than the road markings.
            Strip(shaper, from + right - origin, to + right - origin, half, height);
            Strip(shaper, from - right - origin, to - right - origin, half, height);
        }
    }

    static void DrawCrosswalk(Shaper shaper, Arm arm, Vector2 origin, float height)
    {
        var right = new Vector2(arm.Direction.Y, -arm.Direction.X);
        var half = arm.Road.HalfWidth;
        // The stripes are 3 metres long and cover 1.1 to 4.1 metres beyond the kerb cut. The stop
        // line at 5.5 leaves a gap behind them, so change this together with Arm.StopCut.
        var middle = arm.Junction.Place + arm.Direction * (arm.KerbCut + 2.6f) - origin;
        for (var across = -half + 0.5f; across < half - 0.3f; across += 1.05f)
            Strip(shaper, middle + right * across - arm.Direction * 1.5f, middle + right * across + arm.Direction * 1.5f, 0.26f, height);
        // Traffic towards the junction keeps to its right, which is the left of the arm.
        var stop = arm.Junction.Place + arm.Direction * arm.StopCut - origin;
        Strip(shaper, stop - right * 0.3f, stop - right * (half - 2.2f), 0.17f, height);
    }

    /// <summary>Returns the point of a road at a distance from its start, and the direction to its right there.</summary>
    internal static (Vector2 Place, Vector2 Right) PlaceAt(Road road, float distance)
    {
        var points = road.Points;
        var i = 1;
        // Whole stretches are subtracted until the rest falls into the current one. With stretches
        // of 10 and 20 metres, a distance of 14 ends 4 metres into the second. The loop stops at
        // the last stretch, so greater distances continue straight beyond the road's end. The road
        // needs at least two points.
        while (i < points.Length - 1 && distance > Vector2.Distance(points[i - 1], points[i]))
            distance -= Vector2.Distance(points[i - 1], points[i++]);
        var along = Vector2.Normalize(points[i] - points[i - 1]);
        return (points[i - 1] + along * distance, new Vector2(along.Y, -along.X));
    }

    /// <summary>Makes the joints between paving stones, relative to the block's middle.</summary>
    internal static MeshData MakeJoints(Block block)
    {
        const float step = 3, half = 0.02f;
        var shaper = new Shaper().With(Joint);
        for (var i = 0; i < block.Kerb.Length; i++)
        {
            var from = block.Kerb[i] - block.Middle;
            var to = block.Kerb[(i + 1) % block.Kerb.Length] - block.Middle;
            var length = Vector2.Distance(from, to);
            var along = Vector2.Normalize(to - from);
            var inward = new Vector2(-along.Y, along.X);
            // Joints keep 4.6 metres from the corners, where the kerb is round and a straight side
            // no longer matches it. A side of 20 metres gets them at 4.6, 7.6, 10.6 and 13.6.
            for (var at = 4.6f; at < length - 4.6f; at += step)
                Strip(shaper, from + along * at + inward * 0.36f, from + along * at + inward * block.PavementWidth, half, Height + 0.006f);
            // A joint along the side would have hardly any length on short sides, or even run
            // backwards.
            if (length > 12)
                Strip(shaper, from + along * 4.4f + inward * 2.2f, to - along * 4.4f + inward * 2.2f, half, Height + 0.006f);
        }
        return shaper.ToMesh();
    }

    static void DrawCarPark(Shaper shaper, CarPark park)
    {
        var middle = park.Block.Middle;
        foreach (var (entrance, exit) in park.Lanes)
            Strip(shaper.With(Paints.Asphalt), entrance - middle, exit - middle, CarPark.Lane * 0.4f, Height + 0.015f);
        foreach (var (place, heading, _) in park.Places)
        {
            // Each place draws only the line to the right of its heading. Places in a row share a
            // heading, so that one line also separates a place from its neighbour.
            var side = new Vector2(heading.Y, -heading.X) * (CarPark.Width / 2);
            Strip(shaper.With(Paints.Marking), place + side - heading * 2.5f - middle, place + side + heading * 2.5f - middle, 0.06f, Height
                + 0.02f);
        }
    }

    /// <summary>Draws rings of another stone around the middle of a plaza, with rays between them.</summary>
    static void DrawRings(Shaper shaper)
    {
        const int rays = 32;
        const float step = 0.004f;
        var height = Height;
        // Full discs are stacked from the largest to the smallest, so each shows only as a ring
        // around the next: the first is visible between 36.6 and 37.5 metres. The step of 4
        // millimetres exceeds the 1 millimetre by which a disc rises to its middle.
        foreach (var (radius, color) in new[]
            { (37.5f, 0xB98F72), (36.6f, 0xCDBA9C), (29.5f, 0xDCCBB0), (20f, 0xB98F72), (19, 0xD6C5AC), (8f, 0xB98F72), (7.2f, 0xCDBA9C) })
            Disc(shaper.With(color), default, radius, height += step);
        shaper.With(Joint);
        for (var i = 0; i < rays; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / rays);
            // The rays lie above the topmost disc and extend past the largest one, up to 46 metres
            // from the middle.
            Strip(shaper, new Vector2(cos, sin) * 8, new Vector2(cos, sin) * 46, 0.03f, height + step);
        }
    }

    static void DrawLanding(Shaper shaper, Block block)
    {
        var (along, side) = block.LongestSide;
        Disc(shaper.With(Paints.Marking), default, 10, Height + 0.02f);
        // The smaller dark disc covers the white one and leaves a ring 0.7 metres wide.
        Disc(shaper.With(Paints.Asphalt), default, 9.3f, Height + 0.03f);
        shaper.With(Paints.Marking);
        // Two strokes and a crossbar form an H whose strokes run along the block's longest side.
        Strip(shaper, side * 2.6f - along * 4, side * 2.6f + along * 4, 0.6f, Height + 0.04f);
        Strip(shaper, -side * 2.6f - along * 4, -side * 2.6f + along * 4, 0.6f, Height + 0.04f);
        Strip(shaper, -side * 2.6f, side * 2.6f, 0.6f, Height + 0.04f);
        for (var at = -80f; at < 80; at += 12)
            if (MathF.Abs(at) > 14 && Polygon.Contains(Polygon.Inset(block.Kerb, 8), block.Middle + along * at))
                Strip(shaper, along * at, along * (at + 6), 0.3f, Height + 0.02f);
    }

    static void Fill(Shaper shaper, Vector2[] points, Vector2 origin, float height)
    {
        // The last two corners are swapped for the same reason as the reversal in RingOf: the
        // triangles must look up.
        foreach (var (a, b, c) in Polygon.Triangles(points))
            shaper.Triangle(At(a), At(c), At(b));

        Vector3 At(int i) => new(points[i].X - origin.X, height, points[i].Y - origin.Y);
    }

    /// <summary>
    /// Takes half the width of the strip, not the whole. The two ends must differ, as their
    /// difference gives the direction.
    /// </summary>
    internal static void Strip(Shaper shaper, Vector2 from, Vector2 to, float half, float height)
    {
        var along = Vector2.Normalize(to - from);
        var right = new Vector2(along.Y, -along.X) * half;
        shaper.Quad(At(from - right), At(to - right), At(to + right), At(from + right));

        Vector3 At(Vector2 place) => new(place.X, height, place.Y);
    }

    /// <summary>
    /// The middle is a millimetre higher than the edge. Large discs get more sides so that they
    /// still look round: a radius of 37.5 with 60 sides and one of 15 with 24 both have edges of
    /// about 3.9 metres.
    /// </summary>
    static void Disc(Shaper shaper, Vector2 middle, float radius, float height) =>
        shaper.Lathe(new Vector3(middle.X, height, middle.Y), radius > 15 ? 60 : 24, (radius, 0), (0, 0.001f));
}
