namespace Veyra.Server.World;

/// <summary>Follows the reported places of a player or vehicle, and notices when they lead through a house.</summary>
sealed class OpenWay
{
    /// <summary>
    /// Metres within solid objects that are tolerated. Small ones can be run over, and the straight line between two reports cuts corners.
    /// </summary>
    const float Tolerance = 6;

    /// <summary>Distance in metres between two places that are checked.</summary>
    const float Step = 1;

    /// <summary>Metres of the way within solid objects since the last place outside of them.</summary>
    float inside;

    /// <summary>The last place outside of solid objects. If there was none, the nearest to the place where the way is refused.</summary>
    internal Vector3 Last { get; private set; }

    /// <summary>
    /// Follows a movement. Returns false if it leads through or under a house, in front of which <see cref="Last"/> then is.
    /// </summary>
    internal bool Follow(Scene scene, Vector3 from, Vector3 to)
    {
        var terrain = scene.Terrain;
        (from, to) = (Emerge(scene, from), Emerge(scene, to));
        if (inside == 0 || !terrain.IsSolid(from))
            (inside, Last) = (0, from);
        var steps = (int)(Vector3.Distance(from, to) / Step) + 1;
        for (var step = 1; step <= steps; step++)
        {
            var place = Vector3.Lerp(from, to, (float)step / steps);
            if (!terrain.IsSolid(place))
            {
                (inside, Last) = (0, place);
                continue;
            }
            inside += Vector3.Distance(from, to) / steps;
            if (inside <= Tolerance)
                continue;
            inside = 0;
            // Somebody who has been inside all the time would otherwise be returned to the same place again and again.
            if (terrain.IsSolid(Last) && terrain.TryNearest(Last, out var free))
                Last = free;
            return false;
        }
        return true;
    }

    /// <summary>Returns the place, or the one above it on the ground.</summary>
    static Vector3 Emerge(Scene scene, Vector3 place) =>
        scene.GroundAround(place) is var (lowest, _) && place.Y < lowest ? place with { Y = lowest } : place;
}
