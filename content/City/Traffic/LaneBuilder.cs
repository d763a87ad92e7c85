/*
 * Fills the road network with a traffic node per junction arm and with the lane paths that join
 * these nodes. Build makes the nodes, then the paths through each junction, then the paths along
 * each road. Both kinds of path take their ends from LanePlace, so they meet at the stop lines.
 * The dictionaries hand results from one step to the next and to callers such as KerbBuilder, so
 * NodeOf and Along throw until Build has run.
 */
namespace City.Traffic;

/// <summary>Makes a node for each arm of each junction, and the lanes through junctions and along roads.</summary>
sealed class LaneBuilder(StreetPlan plan, RoadNetwork network)
{
    /// <summary>Distance in metres between the points of a straight lane.</summary>
    const float Step = 30;

    readonly Dictionary<Arm, TrafficNode> nodes = [];
    readonly Dictionary<int, Crossroad> crossroads = [];
    readonly Dictionary<(Arm, int), LanePath> along = [];

    internal TrafficNode NodeOf(Arm arm) => nodes[arm];

    /// <summary>
    /// Returns the path of a lane along a whole road. <paramref name="from"/> is the end of the road at which cars enter.
    /// </summary>
    internal LanePath Along(Arm from, int lane) => along[(from, lane)];

    internal void Build()
    {
        // Nodes of all junctions come first, because a road's path looks up the nodes at both of
        // its ends.
        foreach (var junction in plan.Junctions)
            AddNodes(junction);
        foreach (var junction in plan.Junctions)
            foreach (var from in junction.Arms)
                Cross(from);
        // Starting from both ends gives each direction its own paths, so a road with Lanes 2 gets
        // four.
        foreach (var road in plan.Roads)
            foreach (var from in new[] { road.Start, road.End })
                for (var lane = 0; lane < road.Lanes; lane++)
                    AddAlong(from, lane);
    }

    void AddNodes(Junction junction)
    {
        // One group index per arm, in the order of junction.Arms; the loop below relies on that
        // order.
        var groups = LightPlan.GroupsOf(junction);
        var crossroad = new Crossroad(network.NewId(), On(junction.Place), [], LightPlan.Make(junction, groups));
        network.Crossroads.Add(crossroad);
        crossroads[junction.Id] = crossroad;
        for (var i = 0; i < junction.Arms.Count; i++)
        {
            var arm = junction.Arms[i];
            var node = new TrafficNode(
                network.NewId(), On(junction.Place + arm.Direction * arm.StopCut), Thing.TurnTo(arm.Direction), crossroad.Id,
                TrafficNodeType.Default,
                arm.Road.Lanes, arm.Road.Lanes, Road.LaneWidth, junction.HasLights ? groups[i] : -1, HasCrosswalk: arm.HasCrosswalk);
            nodes[arm] = node;
            network.Nodes.Add(node);
            crossroad.Nodes.Add(node.Id);
        }
    }

    void Cross(Arm from)
    {
        var arms = from.Junction.Arms;
        // Keeps the order of arms, so that turn.To can serve as an index into arms.
        RoadArm[] ends = [.. arms.Select(static arm => new RoadArm(arm.Direction, arm.Road.Lanes, arm.Road.Lanes))];
        foreach (var turn in TurnPlan.From(ends, arms.IndexOf(from)))
            AddThrough(from, turn, arms[turn.To]);
    }

    void AddThrough(Arm from, LaneTurn turn, Arm to)
    {
        // Straight on gives 1, a turn 0, or -1 if its angle is negative; coming from a lesser road
        // onto an avenue takes off 1 more. The range is thus -2 to 1.
        var priority = (turn.IsTurn ? turn.Angle < 0 ? -1 : 0 : 1) - (from.Road.IsAvenue || !to.Road.IsAvenue ? 0 : 1);
        network.Paths.Add(new LanePath(
            network.NewId(), nodes[from].Id, LaneSide.Right, turn.Lane, nodes[to].Id, turn.TargetLane,
            Curve(from, turn.Lane, to, turn.TargetLane), turn.IsTurn, priority));
    }

    internal static List<Waypoint> Curve(Arm from, int lane, Arm to, int targetLane)
    {
        // The cross product is near 0 for directions on almost one line, whether opposite or
        // equal.
        var isStraight = MathF.Abs(Polygon.Cross(from.Direction, to.Direction)) < 0.2f;
        var limit = isStraight ? MathF.Min(from.Road.SpeedLimit, to.Road.SpeedLimit) : 25;
        return [.. Curves.Turn(LanePlace(from, lane, isEntering: true), from.Direction, LanePlace(to, targetLane, isEntering: false),
            to.Direction, isStraight).Select(point => new Waypoint(On(point), limit))];
    }

    /// <summary>Returns the point at which a lane begins or ends at an arm's stop line.</summary>
    internal static Vector2 LanePlace(Arm arm, int lane, bool isEntering)
    {
        // Lane 0 is nearest the middle of the road: its centre lies half a lane width aside, that
        // of lane 1 one and a half.
        var right = new Vector2(arm.Direction.Y, -arm.Direction.X) * ((lane + 0.5f) * Road.LaneWidth);
        return arm.Junction.Place + arm.Direction * arm.StopCut + (isEntering ? -right : right);
    }

    void AddAlong(Arm from, int lane)
    {
        var to = from.Other;
        var path = new LanePath(network.NewId(), nodes[from].Id, LaneSide.Left, lane, nodes[to].Id, lane, PointsAlong(from, lane));
        along[(from, lane)] = path;
        network.Paths.Add(path);
    }

    internal static List<Waypoint> PointsAlong(Arm from, int lane)
    {
        var to = from.Other;
        var road = from.Road;
        // Both distances count from the end at which cars enter.
        var begin = from.StopCut;
        var end = road.Length - to.StopCut;
        // The roads of rings are curved, so their points are closer together.
        var count = Math.Max((int)MathF.Ceiling((end - begin) / Step * (road.Points.Length > 2 ? 6 : 1)), 1);
        var limit = road.SpeedLimit;
        var points = new List<Waypoint> { new(On(LanePlace(from, lane, isEntering: false)), limit) };
        // Adds only the points between the ends. With 100 m between the stop lines of a straight
        // road, count is 4 and the points lie 25, 50 and 75 m after the first; a count of 1 adds
        // none.
        for (var i = 1; i < count; i++)
        {
            var distance = float.Lerp(begin, end, (float)i / count);
            // Seen from the road's far end, both the distance and the side are mirrored.
            var (place, right) = Ground.PlaceAt(road, from.IsStart ? distance : road.Length - distance);
            points.Add(new Waypoint(On(place + right * ((from.IsStart ? 1 : -1) * (lane + 0.5f) * Road.LaneWidth)), limit));
        }
        points.Add(new Waypoint(On(LanePlace(to, lane, isEntering: true)), limit));
        return points;
    }

    /// <summary>
    /// The plan's Y becomes Z, since Y is the height in the world.
    /// </summary>
    internal static Vector3 On(Vector2 place, float height = 0) => new(place.X, height, place.Y);
}
