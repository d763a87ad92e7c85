using CitySim.Core;

namespace CitySim.Traffic.Parking;

/// <summary>
/// Keeps a parking car exactly on its path between the lane and the parking place, where other cars are close. The correction depends on
/// the distance driven, so the car never slides visibly.
/// </summary>
[UpdateIn<TrafficFixedUpdateGroup>, After<TrafficSimpleMovementSystem>]
public sealed class TrafficAlignmentAtNodeSystem : GameSystem
{
    /// <summary>Distance in metres after which about two thirds of an error are corrected.</summary>
    const float Distance = 1.2f;

    /// <summary>
    /// The direction in a bend is that of a line between two points: one this many metres behind the car, and one as far ahead.
    /// </summary>
    const float Look = 0.7f;

    Query cars = null!;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(cars = Query().All<TrafficTag, TrafficParkingComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        foreach (var rows in cars)
        {
            var paths = rows.Read<TrafficPathComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var transforms = rows.Write<LocalTransform>();
            foreach (var i in rows)
            {
                var share = roads.Distances.LaneUnder(paths[i].CurrentGlobalPathIndex);
                if (share.Lane >= 0 && speeds[i].Value > 0
                    && (share.From > 0 ? paths[i].Progress < share.From : paths[i].Progress > share.To))
                    Align(ref transforms[i], roads, paths[i], 1 - MathF.Exp(-speeds[i].Value * Time.Delta / Distance));
            }
        }
    }

    static void Align(ref LocalTransform car, in RoadMap roads, in TrafficPathComponent path, float share)
    {
        var place = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress);
        var behind = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress - Look);
        var ahead = roads.PlaceAt(path.CurrentGlobalPathIndex, path.Progress + Look);
        // Where the path changes between forward and reverse, both points lie on the same side and define no direction.
        var way = Vector3.Dot(behind.Direction, ahead.Direction) < 0 ? place.Direction : ahead.Position - behind.Position;
        if (roads.Graph.GetRouteNodes(place.Path)[roads.Distances.NodeAfter(place.Path, place.Progress) - 1].IsBackwards)
            way = -way;
        car.Position += ((place.Position - car.Position) with { Y = 0 }) * share;
        car.Rotation = Quaternion.Slerp(car.Rotation, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0), share);
    }
}
