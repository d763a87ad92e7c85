using Core.Ways;

namespace Veyra.Server;

/// Where people can walk in a scene, what stands in the way of eyes and bullets, and where they can hide. Without its files all is open ground.
sealed class Terrain
{
    /// Metres that somebody reaches up or down.
    const float Grasp = 0.6f;

    /// Steps of a search, after which one goes as near as has been found.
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

    /// The corners of the way, with both ends. False when it only leads near.
    internal bool TryFind(Vector3 from, Vector3 to, out Vector3[] corners)
    {
        var way = isOpen ? null : ways.Find(from, to, MostSteps);
        corners = way?.Corners ?? [from, to];
        return way?.IsComplete != false;
    }

    /// The nearest place on which one can stand.
    internal bool TryNearest(Vector3 place, out Vector3 nearest)
    {
        nearest = place;
        return isOpen || ways.TryNearest(place, out nearest);
    }

    /// Whether people come on foot within so many metres. Some yards have houses all round.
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

    /// Nothing solid stands between the two.
    internal bool IsClear(Vector3 from, Vector3 to) => solids.IsClear(from, to);

    /// Between him and the danger. Null when there is none near that suits.
    internal Cover? FindCover(Vector3 place, Vector3 danger, float metres, Func<Cover, bool>? suits = null)
    {
        Cover? best = null;
        foreach (var cover in Covers)
        {
            var distance = Vector3.Distance(cover.Place, place);
            if (distance >= metres || Vector3.Dot(Vector3.Normalize(danger - cover.Place), cover.Towards) <= 0.6f || suits?.Invoke(cover) == false)
                continue;
            (best, metres) = (cover, distance);
        }
        return best;
    }
}
