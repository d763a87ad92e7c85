/*
 * Adds a shadow to a copy of the vehicle's vertices and indices: a dark eight-cornered patch sized
 * from its bounds, and a ring around it that fades to the road's colour.
 */
namespace City.Vehicles;

/// The soft dark patch below a vehicle. At its edge it has the road's own colour, so it needs no transparency.
static class ContactShadow
{
    const float Height = 0.006f;

    internal static MeshData Under(MeshData vehicle)
    {
        var (center, half) = (vehicle.Bounds.Center, vehicle.Bounds.Size / 2);
        // For bounds 2 m wide and 5 m long, the dark patch reaches 0.84 and 2.33 m from the
        // middle, the ring 0.32 m further.
        var (inner, outer) = (Outline(half.X * 0.84f, half.Z * 0.93f), Outline(half.X * 0.84f + 0.32f, half.Z * 0.93f + 0.32f));
        List<Vertex> vertices = [.. vehicle.Vertices];
        List<uint> indices = [.. vehicle.Indices];
        // Inner corners start at first, outer ones at first + 8, after the vehicle's own vertices,
        // whose indices stay valid.
        var (first, count) = ((uint)vertices.Count, (uint)inner.Length);
        var dark = Color32.Rgb(Paints.Asphalt).Scaled(0.62f).WithAlpha(90);
        vertices.AddRange(inner.Select(point => At(point, dark)));
        vertices.AddRange(outer.Select(point => At(point, Color32.Rgb(Paints.Asphalt))));
        for (var i = 0u; i < count; i++)
        {
            var next = (i + 1) % count;
            indices.AddRange([first + i, first + count + next, first + count + i, first + i, first + next, first + count + next]);
            if (i > 1)
                indices.AddRange([first, first + i, first + i - 1]);
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };

        Vertex At(Vector2 point, Color32 color) => new() { Position = new Vector3(center.X + point.X, Height, center.Z + point.Y), Normal = Vector3.UnitY, Color = color };
    }

    /// Counter-clockwise, with cut corners.
    static Vector2[] Outline(float x, float z)
    {
        // Both half sizes must exceed this, or the corners cross over.
        const float cut = 0.35f;
        return [new(x, z - cut), new(x - cut, z), new(cut - x, z), new(-x, z - cut), new(-x, cut - z), new(cut - x, -z), new(x - cut, -z), new(x, cut - z)];
    }
}
