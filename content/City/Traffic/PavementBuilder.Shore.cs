namespace City.Traffic;

/// <summary>The promenade: paths to it from the street, and places at its wall.</summary>
sealed partial class PavementBuilder
{
    /// <summary>Distance in metres between two trees before the promenade. Paths lead through between two of them.</summary>
    const float Trees = 9;

    /// <summary>Distance in metres from the city's edge to the first tree.</summary>
    const float FirstTree = 45;

    /// <summary>Number of trees between two paths to the street.</summary>
    const int ToStreet = 6;

    /// <summary>Number of trees between two places at the wall.</summary>
    const int ToWall = 2;

    /// <summary>Distance in metres from the sea to a person who looks over the wall.</summary>
    const float AtWall = 1.1f;

    /// <summary>Least distance in metres from a person at the wall to a slipway or steps.</summary>
    const float BesideSlope = 4;

    void AddPromenade()
    {
        var edge = plan.Size / 2f - FirstTree;
        var middle = plan.Shore + Landscape.PromenadeWidth / 2;
        var promenade = new Way([new Vector2(-edge, middle), new Vector2(edge, middle)], false, []);
        var slopes = Quay.Ways(plan).Select(static slope => slope.X).ToArray();
        for (var (x, tree) = (Trees / 2 - edge, 0); x < edge; x += Trees, tree++)
        {
            if (tree % ToStreet == 1)
                AddPath(promenade, new Vector2(x, middle), outside,
                    Nearest(outside, new Vector2(x, plan.Shore + 2 * Landscape.PromenadeWidth)));
            if (tree % ToWall == 0 && !Array.Exists(slopes, slope => MathF.Abs(slope - x) < BesideSlope))
                AddStay(On(promenade, new Vector2(x, middle)), PedestrianNodeType.Idle, new Vector2(x, plan.Shore + AtWall), 180, ToWindow);
        }
        ways.Add(promenade);
    }
}
