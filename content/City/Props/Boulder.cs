/*
 * Stacks four uneven rings of seven corners, joins them with triangles and closes the top. The
 * lowest ring lies near -0.8, below the ground, and stays open. The fixed seed gives the same rock
 * each time, but corners and colours draw from one random sequence, so a change in the order of
 * calls changes the shape.
 */
namespace City.Props;

/// <summary>Makes a rock for the hills. It is a metre high and continues below the ground.</summary>
static class Boulder
{
    internal static MeshData Make()
    {
        const int corners = 7;
        var random = Seeds.For(11);
        var shaper = new Shaper();
        // The corners are stored in arrays because each call of CornerOf gives a new random point;
        // neighbouring triangles must share the same one, or gaps would open.
        Vector3[][] rings = [.. new[] { (1.15f, -0.8f), (1.05f, 0.2f), (0.8f, 0.75f), (0.35f, 1f) }
            .Select(ring => Enumerable.Range(0, corners).Select(i => CornerOf(i, ring.Item1, ring.Item2)).ToArray())];
        for (var ring = 1; ring < rings.Length; ring++)
            for (var i = 0; i < corners; i++)
            {
                var (low, high, next) = (rings[ring - 1], rings[ring], (i + 1) % corners);
                shaper.With(random.Pick(0xA8A294, 0xB3AC9C, 0x9C978B))
                    .Triangle(low[i], high[i], high[next]).Triangle(low[i], high[next], low[next]);
            }
        // A fan from corner 0 closes the top: seven corners need five triangles.
        for (var i = 2; i < corners; i++)
            shaper.With(0xBDB7A6).Triangle(rings[^1][0], rings[^1][i], rings[^1][i - 1]);
        return shaper.ToMesh();

        Vector3 CornerOf(int i, float radius, float height)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / corners);
            return new Vector3(cos * radius * random.Between(0.8f, 1.25f), height + random.Between(-0.12f, 0.12f),
                sin * radius * random.Between(0.7f, 1));
        }
    }
}
