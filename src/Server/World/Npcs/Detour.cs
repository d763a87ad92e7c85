using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Server.World;

/// <summary>Leads paths round standing vehicles, since the terrain only knows obstacles that never move.</summary>
static class Detour
{
    /// <summary>Distance in metres that a path keeps from a vehicle.</summary>
    const float Room = 0.45f;

    /// <summary>Distance in metres that suffices for a path that begins or ends beside a vehicle.</summary>
    const float Close = 0.1f;

    /// <summary>Distance in metres from a path within which vehicles are considered.</summary>
    const float Reach = 8;

    /// <summary>Speed in metres a second below which a vehicle counts as standing.</summary>
    const float Standing = 1.5f;

    internal static Vector3[] Round(Scene scene, Vector3[] way)
    {
        // Removes corners of the path that are inside of a standing vehicle.
        way = [.. way.Where((corner, i) => i == 0 || i == way.Length - 1
            || !StandingNear(scene, corner, 0).Any(vehicle => vehicle.Touches(corner, Room)))];
        List<Vector3>? longer = null;
        for (var i = 1; i < way.Length; i++)
        {
            var (from, to) = (way[i - 1], way[i]);
            if (FirstBetween(scene, from, to) is { } vehicle && Corners(vehicle, from, to) is { } corners)
            {
                longer ??= [.. way[..i]];
                longer.AddRange(corners.Select(corner => scene.Terrain.TryNearest(corner, out var ground) ? ground : corner));
            }
            longer?.Add(to);
        }
        return longer?.ToArray() ?? way;
    }

    static Vehicle? FirstBetween(Scene scene, Vector3 from, Vector3 to) =>
        StandingNear(scene, (from + to) / 2, Vector3.Distance(from, to) / 2)
            .Where(vehicle => Crosses(vehicle, from, to, Room * 0.9f)).MinBy(vehicle => Vector3.DistanceSquared(vehicle.Place, from));

    static IEnumerable<Vehicle> StandingNear(Scene scene, Vector3 place, float metres) =>
        scene.Entities.Near<Vehicle>(place, metres + Reach).Where(static vehicle => vehicle.Speed.Length() < Standing);

    /// <summary>
    /// Returns the one or two corners of the vehicle that the path should go round. Null if it begins or ends too close to the vehicle.
    /// </summary>
    static Vector3[]? Corners(Vehicle vehicle, Vector3 from, Vector3 to)
    {
        var (x, z) = (vehicle.Limits.HalfWidth + Room, vehicle.Limits.HalfLength + Room);
        var all = new[] { new Vector3(x, 0, z), new(x, 0, -z), new(-x, 0, -z), new(-x, 0, z) }
            .Select(corner => vehicle.Place + Vector3.Transform(corner, vehicle.Rotation)).ToArray();
        return Enumerable.Range(0, 4).SelectMany(i => new Vector3[][] { [all[i]], [all[i], all[(i + 1) % 4]], [all[(i + 1) % 4], all[i]] })
            .Where(corners => !Crosses(vehicle, from, corners[0], Close) && !Crosses(vehicle, corners[^1], to, Close))
            .MinBy(corners => Vector3.Distance(from, corners[0]) + Vector3.Distance(corners[0], corners[^1])
                + Vector3.Distance(corners[^1], to));
    }

    /// <summary>Tells whether a line crosses the outline of the vehicle, enlarged by <paramref name="slack"/> metres.</summary>
    static bool Crosses(Vehicle vehicle, Vector3 from, Vector3 to, float slack)
    {
        var back = Quaternion.Inverse(vehicle.Rotation);
        var (a, b) = (Vector3.Transform(from - vehicle.Place, back), Vector3.Transform(to - vehicle.Place, back));
        var (x, z) = (vehicle.Limits.HalfWidth + slack, vehicle.Limits.HalfLength + slack);
        var (first, last) = (0f, 1f);
        return MathF.Abs(a.Y) < 2 && Cut(a.X, b.X - a.X, x) && Cut(a.Z, b.Z - a.Z, z) && first < last;

        bool Cut(float start, float length, float half)
        {
            if (MathF.Abs(length) < 1e-5f)
                return MathF.Abs(start) < half;
            var (enters, leaves) = ((-half - start) / length, (half - start) / length);
            first = MathF.Max(first, MathF.Min(enters, leaves));
            last = MathF.Min(last, MathF.Max(enters, leaves));
            return true;
        }
    }
}
