using System.Runtime.InteropServices;

namespace City.MeshKit;

/// <summary>The triangles of a mesh, arranged so that a ray is tested against several of them at once.</summary>
sealed class Surroundings
{
    /// <summary>
    /// Number of triangles that are skipped together when they are far away. Neighbours in the list are mostly neighbours in space.
    /// </summary>
    const int PartSize = 32;

    readonly (Vector3 A, Vector3 AB, Vector3 AC, Vector3 Least, Vector3 Most)[] triangles;
    readonly (Vector3 Least, Vector3 Most)[] parts;
    readonly float reach;

    internal Surroundings(Vertex[] vertices, uint[] indices, float reach)
    {
        this.reach = reach;
        triangles = new (Vector3, Vector3, Vector3, Vector3, Vector3)[indices.Length / 3];
        for (var i = 0; i < triangles.Length; i++)
        {
            var (a, b, c) = (vertices[indices[i * 3]].Position, vertices[indices[i * 3 + 1]].Position,
                vertices[indices[i * 3 + 2]].Position);
            triangles[i] = (a, b - a, c - a, Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        parts = [.. triangles.Chunk(PartSize).Select(static part => (part.Select(static triangle => triangle.Least).Aggregate(Vector3.Min),
            part.Select(static triangle => triangle.Most).Aggregate(Vector3.Max)))];
    }

    bool IsNear(Vector3 eye, Vector3 least, Vector3 most) =>
        Vector3.DistanceSquared(eye, Vector3.Clamp(eye, least, most)) < reach * reach;

    /// <summary>The triangles that are within reach of one place and in front of it.</summary>
    internal sealed class View(Surroundings all)
    {
        /// <summary>
        /// Number of values that are stored for each triangle: its position relative to the eye, two of its sides, and two products of
        /// these.
        /// </summary>
        const int Numbers = 13;

        static readonly int lanes = Vector<float>.Count;

        /// <summary>
        /// Values in groups: the first value of all triangles that are tested together, then the second of each, and so on.
        /// </summary>
        readonly float[] near = new float[(all.triangles.Length + lanes) * Numbers];

        int count;

        internal Vector3 Eye { get; private set; }

        internal void LookFrom(Vector3 eye, Vector3 normal)
        {
            (Eye, count) = (eye, 0);
            for (var i = 0; i < all.parts.Length; i++)
                if (all.IsNear(eye, all.parts[i].Least, all.parts[i].Most))
                    foreach (ref readonly var triangle in all.triangles.AsSpan(i * PartSize,
                        Math.Min(PartSize, all.triangles.Length - i * PartSize)))
                        Add(triangle, normal);
            // Fills up the last group with triangles without a size, which no ray hits.
            ReadOnlySpan<float> nothing = stackalloc float[Numbers];
            while (count % lanes != 0)
                Add(nothing);
        }

        void Add(in (Vector3 A, Vector3 AB, Vector3 AC, Vector3 Least, Vector3 Most) triangle, Vector3 normal)
        {
            var away = Eye - triangle.A;
            var depth = Vector3.Dot(away, normal);
            if (!all.IsNear(Eye, triangle.Least, triangle.Most)
                || depth > 0 && depth > Vector3.Dot(triangle.AB, normal) && depth > Vector3.Dot(triangle.AC, normal))
                return;
            var q = Vector3.Cross(away, triangle.AB);
            Add([away.X, away.Y, away.Z, triangle.AB.X, triangle.AB.Y, triangle.AB.Z, triangle.AC.X, triangle.AC.Y, triangle.AC.Z,
                q.X, q.Y, q.Z, Vector3.Dot(triangle.AC, q)]);
        }

        /// <summary>Returns the distance to the nearest triangle in this direction, or the reach if there is none.</summary>
        internal float Nearest(Vector3 direction)
        {
            var nearest = new Vector<float>(all.reach);
            var (x, y, z) = (new Vector<float>(direction.X), new Vector<float>(direction.Y), new Vector<float>(direction.Z));
            var groups = MemoryMarshal.Cast<float, Vector<float>>(near.AsSpan(0, count * Numbers));
            for (; groups.Length > 0; groups = groups[Numbers..])
            {
                var (acX, acY, acZ) = (groups[6], groups[7], groups[8]);
                var (pX, pY, pZ) = (y * acZ - z * acY, z * acX - x * acZ, x * acY - y * acX);
                var volume = groups[3] * pX + groups[4] * pY + groups[5] * pZ;
                var u = (groups[0] * pX + groups[1] * pY + groups[2] * pZ) / volume;
                var v = (x * groups[9] + y * groups[10] + z * groups[11]) / volume;
                var distance = groups[12] / volume;
                var isHit = Vector.GreaterThanOrEqual(Vector.Abs(volume), new Vector<float>(1e-9f))
                    & Vector.GreaterThanOrEqual(u, Vector<float>.Zero) & Vector.GreaterThanOrEqual(v, Vector<float>.Zero)
                    & Vector.LessThanOrEqual(u + v, Vector<float>.One) & Vector.GreaterThanOrEqual(distance, new Vector<float>(1e-4f));
                nearest = Vector.ConditionalSelect(isHit, Vector.Min(nearest, distance), nearest);
            }
            var least = nearest[0];
            for (var i = 1; i < lanes; i++)
                least = MathF.Min(least, nearest[i]);
            return least;
        }

        void Add(ReadOnlySpan<float> numbers)
        {
            var first = count / lanes * lanes * Numbers + count % lanes;
            for (var i = 0; i < Numbers; i++)
                near[first + i * lanes] = numbers[i];
            count++;
        }
    }
}
