namespace City.MeshKit;

sealed partial class Shaper
{
    /// <summary>
    /// Draws a box with rounded edges. Each face is inset by the radius; the strips and triangles between the faces reuse their vertices
    /// and normals, so rounded edges need no more vertices than sharp ones. The top may be narrower and shifted. An open box has no
    /// underside.
    /// </summary>
    internal Shaper Box(Vector3 center, Vector3 size, float round = 0, Vector2? top = null, Vector3 topShift = default, bool open = false)
    {
        Begin();
        var half = size / 2;
        var topScale = top ?? Vector2.One;
        Span<Corner> at = stackalloc Corner[24];
        for (var i = 0; i < 8; i++)
        {
            var sign = new Vector3((i & 1) * 2 - 1, (i >> 1 & 1) * 2 - 1, (i >> 2 & 1) * 2 - 1);
            for (var axis = 0; axis < 3; axis++)
            {
                var place = sign * (half - new Vector3(axis == 0 ? 0 : round, axis == 1 ? 0 : round, axis == 2 ? 0 : round));
                if (sign.Y > 0)
                    place = place * new Vector3(topScale.X, 1, topScale.Y) + topShift;
                var normal = Vector3.Zero;
                normal[axis] = sign[axis];
                var brightness = sign.Y > 0 ? 1 : axis == 1 ? 0.62f : 0.86f;
                at[i * 3 + axis] = Smooth(center + place, normal, brightness);
            }
        }
        for (var axis = 0; axis < 3; axis++)
        {
            var (u, v) = (1 << (axis + 1) % 3, 1 << (axis + 2) % 3);
            for (var side = 0; side < 2; side++)
            {
                var first = side << axis;
                if (!(open && axis == 1 && side == 0))
                    AddQuad(at[first * 3 + axis], at[(first | u) * 3 + axis], at[(first | u | v) * 3 + axis], at[(first | v) * 3 + axis]);
            }
            if (round == 0)
                continue;
            // Four edges run along this axis. At each of them a strip joins the two adjacent faces.
            var (p, q) = ((axis + 1) % 3, (axis + 2) % 3);
            for (var edge = 0; edge < 4; edge++)
            {
                var from = (edge & 1) * u | (edge >> 1) * v;
                if (open && (p == 1 && (edge & 1) == 0 || q == 1 && edge >> 1 == 0))
                    continue;
                var to = from | 1 << axis;
                AddQuad(at[from * 3 + p], at[to * 3 + p], at[to * 3 + q], at[from * 3 + q]);
            }
        }
        if (round > 0)
            for (var i = 0; i < 8; i++)
                if (!open || (i & 2) != 0)
                    Add(at[i * 3], at[i * 3 + 1], at[i * 3 + 2]);
        return this;
    }

    /// <summary>
    /// Draws a rectangle. Its corners run clockwise as seen from outside; <paramref name="lower"/> is the brightness of the lower two.
    /// </summary>
    internal Shaper Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float lower = 1)
    {
        Begin();
        var normal = Vector3.Cross(b - a, c - a) + Vector3.Cross(c - a, d - a);
        if (normal.LengthSquared() < 1e-10f)
            return this;
        normal = Vector3.Normalize(normal);
        AddQuad(Smooth(a, normal, lower), Smooth(b, normal), Smooth(c, normal), Smooth(d, normal, lower));
        return this;
    }

    /// <summary>Draws a flat piece of ground that faces upwards, in whichever direction its corners run.</summary>
    internal Shaper Floor(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Vector3.Cross(b - a, c - a).Y > 0 ? Quad(a, b, c, d) : Quad(d, c, b, a);

    /// <summary>Draws a rectangle that is visible from both sides.</summary>
    internal Shaper Sheet(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => Quad(a, b, c, d).Quad(d, c, b, a);

    internal Shaper Triangle(Vector3 a, Vector3 b, Vector3 c)
    {
        Begin();
        Add(a, b, c);
        return this;
    }
}
