namespace City.Traffic;

/// The promenade: how one gets there from the street, and where one stands at its wall.
sealed partial class PavementBuilder
{
    /// Trees stand so far apart before it, the first one at this distance from the city's edge. One goes there between two of them.
    const float Trees = 9, FirstTree = 45;

    /// Ways from the street, and places at the wall, by so many trees.
    const int ToStreet = 6, ToWall = 2;

    /// Metres from the sea to who looks over the wall, and how far he keeps from where ways lead down.
    const float AtWall = 1.1f, BesideSlope = 4;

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
