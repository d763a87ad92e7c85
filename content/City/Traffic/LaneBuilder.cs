namespace City.Traffic;

/// Makes a node for each arm of each junction, and the lanes through junctions and along roads.
sealed class LaneBuilder(StreetPlan plan, RoadNetwork network)
{
    /// On long lanes cars appear this often.
    const float SpawnStep = 30;

    readonly Dictionary<Arm, TrafficNode> nodes = [];
    readonly Dictionary<int, Crossroad> crossroads = [];
    readonly Dictionary<(Arm, int), LanePath> along = [];

    internal TrafficNode NodeOf(Arm arm) => nodes[arm];

    /// The path along a road in a lane, from the arm where one enters it.
    internal LanePath Along(Arm from, int lane) => along[(from, lane)];

    internal void Build()
    {
        foreach (var junction in plan.Junctions)
            AddNodes(junction);
        foreach (var junction in plan.Junctions)
            foreach (var from in junction.Arms)
                Cross(from);
        foreach (var road in plan.Roads)
            foreach (var from in new[] { road.Start, road.End })
                for (var lane = 0; lane < road.Lanes; lane++)
                    AddAlong(from, lane);
    }

    void AddNodes(Junction junction)
    {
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

    /// Straight on in the same lane, to the right from the outermost, to the left from the innermost. A lane that would lead
    /// nowhere takes the way that turns least.
    void Cross(Arm from)
    {
        var others = from.Junction.Arms.Where(arm => arm != from).ToArray();
        for (var lane = 0; lane < from.Road.Lanes; lane++)
        {
            var isUsed = false;
            foreach (var to in others)
            {
                var turn = TurnBetween(from, to);
                var fits = MathF.Abs(turn) < 35 || turn > 0 && lane == from.Road.Lanes - 1 || turn < 0 && lane == 0;
                if (!fits)
                    continue;
                AddThrough(from, lane, to, turn);
                isUsed = true;
            }
            if (!isUsed)
            {
                var to = others.MinBy(arm => MathF.Abs(TurnBetween(from, arm)))!;
                AddThrough(from, lane, to, TurnBetween(from, to));
            }
        }
    }

    /// In degrees, to the right.
    static float TurnBetween(Arm from, Arm to)
    {
        var heading = -from.Direction;
        return MathF.Atan2(-Polygon.Cross(heading, to.Direction), Vector2.Dot(heading, to.Direction)) * Angles.ToDegrees;
    }

    void AddThrough(Arm from, int lane, Arm to, float turn)
    {
        var isTurn = MathF.Abs(turn) >= 35;
        var targetLane = isTurn ? turn > 0 ? to.Road.Lanes - 1 : 0 : Math.Min(lane, to.Road.Lanes - 1);
        var priority = (isTurn ? turn < 0 ? -1 : 0 : 1) - (from.Road.IsAvenue || !to.Road.IsAvenue ? 0 : 1);
        network.Paths.Add(new LanePath(
            network.NewId(), nodes[from].Id, LaneSide.Right, lane, nodes[to].Id, targetLane,
            Curve(from, lane, to, targetLane), isTurn, priority));
    }

    internal static List<Waypoint> Curve(Arm from, int lane, Arm to, int targetLane)
    {
        const int steps = 8;
        var start = LanePlace(from, lane, isEntering: true);
        var end = LanePlace(to, targetLane, isEntering: false);
        var isStraight = MathF.Abs(Polygon.Cross(from.Direction, to.Direction)) < 0.2f;
        var limit = isStraight ? MathF.Min(from.Road.SpeedLimit, to.Road.SpeedLimit) : 25;
        var bend = isStraight ? (start + end) / 2 : Polygon.Meet(start, from.Direction, end, to.Direction);
        return [.. Enumerable.Range(0, steps + 1).Select(i =>
        {
            var t = (float)i / steps;
            return new Waypoint(On(start * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) + end * (t * t)), limit);
        })];
    }

    /// Where a lane begins or ends at an arm's stop line.
    internal static Vector2 LanePlace(Arm arm, int lane, bool isEntering)
    {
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
        var begin = from.StopCut;
        var end = road.Length - to.StopCut;
        // Rings bend: there the points stand close together.
        var pointsPerSpawn = road.Points.Length > 2 ? 6 : 1;
        var count = Math.Max((int)MathF.Ceiling((end - begin) / SpawnStep * pointsPerSpawn), 1);
        var limit = road.SpeedLimit;
        var points = new List<Waypoint> { new(On(LanePlace(from, lane, isEntering: false)), limit) };
        for (var i = 1; i < count; i++)
        {
            var distance = float.Lerp(begin, end, (float)i / count);
            var (place, right) = Ground.PlaceAt(road, from.IsStart ? distance : road.Length - distance);
            points.Add(new Waypoint(On(place + right * ((from.IsStart ? 1 : -1) * (lane + 0.5f) * Road.LaneWidth)), limit,
                IsSpawn: i % pointsPerSpawn == 0));
        }
        points.Add(new Waypoint(On(LanePlace(to, lane, isEntering: true)), limit));
        return points;
    }

    internal static Vector3 On(Vector2 place, float height = 0) => new(place.X, height, place.Y);
}
