using Core.Ways;

namespace Veyra.Server;

/// <summary>
/// Knows where people can walk in a scene, what blocks sight and bullets, and where they can hide. A scene without these files is open
/// ground.
/// </summary>
sealed class Terrain
{
    /// <summary>Difference in height, in metres, up to which a person can reach something.</summary>
    const float Grasp = 0.6f;

    /// <summary>Maximum number of steps of a path search. After that, the path leads as near to the target as was found.</summary>
    const int MostSteps = 3000;

    internal static readonly Terrain Open = new([], new SolidSight(new SolidList(0, 0, 0, 0)), []);

    readonly WayMesh ways;
    readonly SolidSight solids;
    readonly bool isOpen;

    internal Terrain(IEnumerable<WayGround> grounds, SolidSight solids, Cover[] covers)
    {
        (this.solids, Covers, ways) = (solids, covers, new WayMesh(grounds));
        isOpen = ways.IsEmpty;
    }

    internal Cover[] Covers { get; }

    /// <summary>Finds a path and returns its corners, including both ends. Returns false if it ends before the target.</summary>
    internal bool TryFind(Vector3 from, Vector3 to, out Vector3[] corners)
    {
        var way = isOpen ? null : ways.Find(from, to, MostSteps);
        corners = way?.Corners ?? [from, to];
        return way?.IsComplete != false;
    }

    /// <summary>Finds the nearest place where a person can stand.</summary>
    internal bool TryNearest(Vector3 place, out Vector3 nearest)
    {
        nearest = place;
        return isOpen || ways.TryNearest(place, out nearest);
    }

    /// <summary>Returns the height at which people can walk above or below a place; null where nobody can walk.</summary>
    internal float? HeightAt(Vector3 place) => ways.HeightAt(place.X, place.Z);

    /// <summary>Tells whether people can walk within <paramref name="metres"/> of a place. Some yards are closed in by houses.</summary>
    internal bool IsWalkedNear(Vector3 place, float metres)
    {
        const float cell = 1f / WayGround.CellsPerMetre;
        if (isOpen)
            return true;
        for (var z = -metres; z <= metres; z += cell)
            for (var x = -metres; x <= metres; x += cell)
                if (ways.HeightAt(place.X + x, place.Z + z) is { } height && MathF.Abs(height - place.Y) < Grasp)
                    return true;
        return false;
    }

    /// <summary>Tells whether nothing solid is between two points.</summary>
    internal bool IsClear(Vector3 from, Vector3 to) => solids.IsClear(from, to);

    /// <summary>Tells whether a place is inside of something solid, such as a house. People and vehicles can't be there.</summary>
    internal bool IsSolid(Vector3 place)
    {
        const float chest = 1, thin = 0.05f;
        return !isOpen && HeightAt(place) == null
            && !solids.IsClear(place with { Y = place.Y + chest }, place with { Y = place.Y + chest + thin });
    }

    /// <summary>Finds the nearest cover between a person and a danger. Null if there is none within <paramref name="metres"/>.</summary>
    internal Cover? FindCover(Vector3 place, Vector3 danger, float metres, Func<Cover, bool>? suits = null)
    {
        Cover? best = null;
        foreach (var cover in Covers)
        {
            var distance = Vector3.Distance(cover.Place, place);
            var isExposed = Vector3.Dot(Vector3.Normalize(danger - cover.Place), cover.Towards) <= 0.6f;
            if (distance >= metres || isExposed || suits?.Invoke(cover) == false)
                continue;
            (best, metres) = (cover, distance);
        }
        return best;
    }
}
