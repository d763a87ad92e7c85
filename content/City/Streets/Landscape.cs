namespace City.Streets;

/// <summary>
/// Draws the surroundings of the streets: the plane of the road, fields, quay, sea and a bridge, and places trees and rocks on the hills.
/// </summary>
static class Landscape
{
    internal const float SeaLevel = -1.5f, PromenadeWidth = 8;

    internal static MeshData MakeRoads(StreetPlan plan)
    {
        var shaper = new Shaper().With(Paints.Asphalt);
        var least = plan.Outline.Aggregate(Vector2.Min);
        var most = plan.Outline.Aggregate(Vector2.Max);
        // The plane consists of pieces, because light is computed for each vertex.
        const int pieces = 16;
        var size = (most - least) / pieces;
        for (var z = 0; z < pieces; z++)
            for (var x = 0; x < pieces; x++)
            {
                var from = least + size * new Vector2(x, z);
                var to = least + size * new Vector2(x + 1, z + 1);
                shaper.Quad(new Vector3(from.X, 0, from.Y), new Vector3(from.X, 0, to.Y), new Vector3(to.X, 0, to.Y),
                    new Vector3(to.X, 0, from.Y));
            }
        return shaper.ToMesh();
    }

    /// <summary>Distance in metres that the land reaches beyond the streets.</summary>
    const float Beyond = 900;

    /// <summary>Largest side of a piece of land in metres; light and haze are computed for each vertex.</summary>
    const float Piece = 75;

    internal const float PavementWidth = 5;

    /// <summary>Makes the outermost pavement with the fields beyond it, and the promenade with the quay wall.</summary>
    internal static MeshData MakeLand(StreetPlan plan)
    {
        const float kerb = Furnishing.KerbHeight;
        var shaper = new Shaper();
        foreach (var (from, to, color) in Land(plan))
            shaper.With(color).Quad(new Vector3(from.X, kerb, from.Y), new Vector3(from.X, kerb, to.Y), new Vector3(to.X, kerb, to.Y),
                new Vector3(to.X, kerb, from.Y));
        for (var i = 0; i < plan.Outline.Length; i++)
        {
            var from = plan.Outline[i];
            var to = plan.Outline[(i + 1) % plan.Outline.Length];
            if (Vector2.Distance(from, to) > 0.1f)
                shaper.With(Paints.Kerb).Quad(new Vector3(from.X, 0, from.Y), new Vector3(from.X, kerb, from.Y),
                    new Vector3(to.X, kerb, to.Y), new Vector3(to.X, 0, to.Y));
        }
        var x = LandCuts(plan).X;
        for (var column = 1; column < x.Length; column++)
        {
            var from = x[column - 1];
            var to = x[column];
            Ground.Strip(shaper.With(0xE3D2B8), new Vector2(from, plan.Shore + PromenadeWidth / 2),
                new Vector2(to, plan.Shore + PromenadeWidth / 2), PromenadeWidth / 2, kerb + 0.02f);
            shaper.With(0xE0D0B4).Quad(new Vector3(from, Quay.Bottom, plan.Shore), new Vector3(from, kerb, plan.Shore),
                new Vector3(to, kerb, plan.Shore), new Vector3(to, Quay.Bottom, plan.Shore), 0.6f);
        }
        foreach (var wall in Quay.Walls(plan))
            shaper.With(Paints.Kerb).Box(wall.Center, wall.Size, open: true);
        return shaper.ToMesh();
    }

    /// <summary>Returns the pieces of land around the streets.</summary>
    internal static IEnumerable<LandPiece> Land(StreetPlan plan)
    {
        var least = plan.Outline.Aggregate(Vector2.Min);
        var most = plan.Outline.Aggregate(Vector2.Max);
        var (x, z) = LandCuts(plan);
        var hills = new Hills(plan);
        for (var row = 1; row < z.Length; row++)
            for (var column = 1; column < x.Length; column++)
            {
                var from = new Vector2(x[column - 1], z[row - 1]);
                var to = new Vector2(x[column], z[row]);
                var away = Vector2.Max(least - from, to - most);
                var farthest = MathF.Max(away.X, away.Y);
                if (farthest > 0.1f && !hills.Covers(from, to))
                    yield return new LandPiece(from, to, farthest < PavementWidth + 0.1f ? Paints.Pavement
                        : farthest < Piece + PavementWidth + 1 ? Paints.Grass : Seeds.For(row, column).Pick(fields));
            }
    }

    static (float[] X, float[] Z) LandCuts(StreetPlan plan)
    {
        var least = plan.Outline.Aggregate(Vector2.Min);
        var most = plan.Outline.Aggregate(Vector2.Max);
        return ([.. Cuts(least.X - Beyond, least.X - PavementWidth), .. Cuts(least.X, most.X),
                .. Cuts(most.X + PavementWidth, most.X + Beyond)],
            [.. Cuts(plan.Shore, least.Y - PavementWidth), .. Cuts(least.Y, most.Y), .. Cuts(most.Y + PavementWidth, most.Y + Beyond)]);
    }

    static readonly int[] fields = [Paints.Grass, 0xA9C877, 0x8DB560, 0xC7CB7C, 0xB4CB80, 0xD9CB86];

    static float[] Cuts(float from, float to)
    {
        var count = Math.Max((int)MathF.Round((to - from) / Piece), 1);
        return [.. Enumerable.Range(0, count + 1).Select(i => float.Lerp(from, to, (float)i / count))];
    }

    internal static MeshData MakeSea(StreetPlan plan)
    {
        const float reach = 3000;
        var shaper = new Shaper();
        return shaper.Quad(new Vector3(-reach, SeaLevel, plan.Shore - reach), new Vector3(-reach, SeaLevel, plan.Shore),
            new Vector3(reach, SeaLevel, plan.Shore), new Vector3(reach, SeaLevel, plan.Shore - reach)).ToMesh();
    }

    /// <summary>Places trees: in groves on the slopes, and single ones on the meadows between them.</summary>
    internal static IEnumerable<Placement> PlaceWoods(StreetPlan plan) =>
        Scatter(plan, Seeds.For(plan.Size, 5), (int)(plan.Size * 1.2f), 0.9f, 1.7f, static (_, place, random) =>
            Hills.IsGrove(place.X, place.Y) || random.Next(40) == 0);

    /// <summary>Places bushes at the edges of groves.</summary>
    internal static IEnumerable<Placement> PlaceBushes(StreetPlan plan) =>
        Scatter(plan, Seeds.For(plan.Size, 6), plan.Size / 3, 0.8f, 2, static (_, place, random) => !Hills.IsGrove(place.X, place.Y)
            && Hills.IsGrove(place.X + random.Between(-9, 9), place.Y + random.Between(-9, 9)));

    /// <summary>Places boulders on the hills, mostly on stony ground.</summary>
    internal static IEnumerable<Placement> PlaceBoulders(StreetPlan plan) =>
        Scatter(plan, Seeds.For(plan.Size, 7), plan.Size / 3, 0.4f, 2.1f, static (hills, place, random) =>
            hills.HeightAt(place.X, place.Y) > 5 && (hills.GroundAt(place.X, place.Y) >= 3 || random.Next(12) == 0));

    /// <summary>Scatters things over the land beyond the streets, more densely near the city.</summary>
    static IEnumerable<Placement> Scatter(StreetPlan plan, Random random, int count, float least, float most,
        Func<Hills, Vector2, Random, bool> grows)
    {
        // Distant hills are drawn with a coarser ground. Nothing is placed where that lies this many metres or more below the exact ground,
        // because things would seem to float there.
        const float hollow = 2;
        var half = plan.Size / 2f;
        var hills = new Hills(plan);
        while (count > 0)
        {
            var away = half + 6 + 640 * MathF.Pow(random.NextSingle(), 1.4f);
            var along = random.Between(-away, away);
            var place = random.Next(3) switch { 0 => new Vector2(along, away), 1 => new Vector2(away, along), _ =>
                new Vector2(-away, along) };
            if (place.Y <= plan.Shore + 20 || !grows(hills, place, random))
                continue;
            count--;
            var (scale, turn) = (random.Between(least, most), random.NextSingle() * 360);
            var height = MathF.Max(hills.HeightAt(place.X, place.Y) - 0.1f, Furnishing.KerbHeight);
            if (height - MathF.Max(hills.HeightFromAfar(place.X, place.Y), 0) < hollow)
                yield return new Placement(new Vector3(place.X, height, place.Y)) { Scale = new Vector3(scale), Turn = turn };
        }
    }

    internal static Vector3 BridgePlace(StreetPlan plan) => new(plan.Size * 0.36f, 0, plan.Shore);

    internal const float BridgeLength = 700, BridgeWidth = 14;

    /// <summary>Makes the bridge, which leads from the promenade over the sea in the direction of -z.</summary>
    internal static MeshData MakeBridge()
    {
        const float length = BridgeLength, deck = 14, tower = 62, half = BridgeWidth / 2, x = 0, start = 30;
        var shaper = new Shaper().With(0x8A8C94);
        shaper.Box(new Vector3(x, deck - 0.6f, start - length / 2 - 60), new Vector3(half * 2, 1.2f, length));
        shaper.Quad(new Vector3(x - half, deck, start - 60), new Vector3(x - half, 0.2f, start + 6), new Vector3(x + half, 0.2f, start + 6),
            new Vector3(x + half, deck, start - 60));
        shaper.With(Paints.Coral);
        foreach (var side in new[] { -half, half })
        {
            shaper.Box(new Vector3(x + side, deck + 0.3f, start - length / 2 - 60), new Vector3(0.5f, 1.2f, length));
            for (var span = 0; span < 3; span++)
            {
                var from = start - 60 - span * length / 3;
                for (var i = 0; i < 14; i++)
                {
                    var (a, b) = (Cable(span, i / 14f), Cable(span, (i + 1) / 14f));
                    var (za, zb) = (from - i / 14f * length / 3, from - (i + 1) / 14f * length / 3);
                    shaper.Tube(3, 0.45f, 0.45f, new Vector3(x + side, a, za), new Vector3(x + side, b, zb));
                    shaper.Box(new Vector3(x + side, (deck + b) / 2, zb), new Vector3(0.2f, b - deck, 0.2f));
                }
            }
            for (var i = 1; i <= 2; i++)
                shaper.Box(new Vector3(x + side, tower / 2 - 2, start - 60 - i * length / 3), new Vector3(2.6f, tower + 4, 3.2f), 0.3f);
        }
        for (var i = 1; i <= 2; i++)
            foreach (var height in new[] { 26f, 44, 60 })
                shaper.Box(new Vector3(x, height, start - 60 - i * length / 3), new Vector3(half * 2, 2.4f, 2));
        return shaper.ToMesh();

        // Height of the cable: up to the first tower, a sagging span, and down again.
        static float Cable(int span, float t) => span switch
        {
            0 => float.Lerp(deck + 2, tower, t * t),
            2 => float.Lerp(deck + 2, tower, (1 - t) * (1 - t)),
            _ => float.Lerp(deck + 5, tower, (t * 2 - 1) * (t * 2 - 1)),
        };
    }
}
