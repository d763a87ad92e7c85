namespace City.Streets;

/// <summary>Finds a round trip through the city for a camera: a rectangle of streets with right turns only.</summary>
static class Tour
{
    const float EyeHeight = 2.6f;

    /// <summary>Returns the longest round trip with right turns only. It leads mostly along avenues and between houses.</summary>
    internal static Vector3[] Find(StreetPlan plan)
    {
        var sides = plan.Blocks.SelectMany(static block => block.Roads.Distinct()).CountBy(static road => road).ToDictionary();
        var best = new List<Arm>();
        foreach (var start in plan.Junctions.SelectMany(static junction => junction.Arms))
            for (var along = 2; along < 9; along++)
                for (var across = 2; across < 9; across++)
                    if (Walk(start, [along, across, along, across]) is { } trip && Worth(trip) > Worth(best))
                        best = trip;
        return [.. best.SelectMany(PointsOf)];

        float Worth(List<Arm> trip) => trip.Sum(arm => arm.Road.Length * (sides[arm.Road] < 2 ? 0.2f : arm.Road.IsAvenue ? 2 : 1));
    }

    /// <summary>Returns null if a street ends on the way, or if the trip doesn't close.</summary>
    static List<Arm>? Walk(Arm start, int[] sides)
    {
        var trip = new List<Arm>();
        var arm = start;
        foreach (var side in sides)
            for (var i = 1; i <= side; i++)
            {
                trip.Add(arm);
                var came = arm.Direction;
                var wanted = i < side ? came : new Vector2(came.Y, -came.X);
                if (Next(arm.Other, wanted) is not { } next)
                    return null;
                arm = next;
            }
        return arm == start ? trip : null;
    }

    static Arm? Next(Arm arrived, Vector2 direction) =>
        arrived.Junction.Arms.Find(arm => arm != arrived && Vector2.Dot(arm.Direction, direction) > 0.8f);

    /// <summary>Returns the points of a road in its outermost lane, beside the trams.</summary>
    static IEnumerable<Vector3> PointsOf(Arm arm)
    {
        var points = arm.IsStart ? arm.Road.Points : arm.Road.Points.Reverse().ToArray();
        var aside = new Vector2(arm.Direction.Y, -arm.Direction.X) * ((arm.Road.Lanes - 0.5f) * Road.LaneWidth);
        return points.SkipLast(1).Select(point => new Vector3(point.X + aside.X, EyeHeight, point.Y + aside.Y));
    }
}
