using CitySim.Traffic;

namespace CitySim.Transit;

/// <summary>Moves trams along their rails. Each car rests on two bogies, which follow the rails exactly.</summary>
[UpdateIn<TrafficFixedUpdateGroup>, After<TrafficSimpleMovementSystem>]
public sealed class RailSimpleMovementSystem : GameSystem
{
    Query trains = null!;

    /// <summary>Places all cars of a new train on the rails behind the first one.</summary>
    public void Join(Entity train)
    {
        Move(train, 0);
        Rest(train);
        foreach (var wagon in World.Read<Buffer<TrafficWagonElement>>(train).Span)
            Rest(wagon.Entity);

        void Rest(Entity car)
        {
            var place = World.Read<LocalTransform>(car);
            World.Write<PreviousTransform>(car) = new PreviousTransform(place.Position, place.Rotation);
        }
    }

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require(trains = Query().All<TrainComponent, TrafficFixedRouteComponent, SpeedComponent, TrafficPathComponent>());
    }

    protected override void OnUpdate()
    {
        foreach (var rows in trains)
            foreach (var i in rows)
                Move(rows.Entities[i], rows.Read<SpeedComponent>()[i].Value * Time.Delta);
    }

    void Move(Entity train, float distance)
    {
        var roads = World.Single<RoadMap>();
        ref var route = ref World.Write<TrafficFixedRouteComponent>(train);
        var way = World.Read<Buffer<FixedRouteNodeElement>>(route.RouteEntity).Span;
        ref var path = ref World.Write<TrafficPathComponent>(train);
        var place = new PlaceOnRoute(route.RouteNodeIndex, path.Progress).Moved(way, roads.Distances, distance);
        route.RouteNodeIndex = place.Node;
        Put(train, way, roads, place);
        var next = way[(place.Node + 1) % way.Length].PathKey;
        path.NextGlobalPathIndex = roads.Graph.IsLoaded(next) ? next : -1;
        foreach (var wagon in World.Read<Buffer<TrafficWagonElement>>(train).Span)
        {
            place = place.Moved(way, roads.Distances, -World.Read<TrainComponent>(wagon.Entity).WagonOffset);
            Put(wagon.Entity, way, roads, place);
            World.Write<TrafficPathComponent>(wagon.Entity).NextGlobalPathIndex = -1;
        }
    }

    void Put(Entity car, ReadOnlySpan<FixedRouteNodeElement> way, RoadMap roads, PlaceOnRoute place)
    {
        ref var path = ref World.Write<TrafficPathComponent>(car);
        path.CurrentGlobalPathIndex = way[place.Node].PathKey;
        path.Progress = place.Progress;
        path.LocalPathNodeIndex = roads.Distances.NodeAfter(path.CurrentGlobalPathIndex, place.Progress);
        World.Write<SpeedComponent>(car).LaneLimit =
            roads.Graph.GetRouteNodes(path.CurrentGlobalPathIndex)[path.LocalPathNodeIndex - 1].SpeedLimit;

        var bogie = World.Read<TrainComponent>(car).Bogie;
        var front = place.Moved(way, roads.Distances, bogie).Position(way, roads);
        var back = place.Moved(way, roads.Distances, -bogie).Position(way, roads);
        ref var transform = ref World.Write<LocalTransform>(car);
        World.Write<PreviousTransform>(car) = new PreviousTransform(transform.Position, transform.Rotation);
        transform = new LocalTransform((front + back) / 2,
            Quaternion.CreateFromYawPitchRoll(MathF.Atan2(front.X - back.X, front.Z - back.Z), 0, 0));
    }
}
