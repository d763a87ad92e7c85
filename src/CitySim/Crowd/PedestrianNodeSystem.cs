using CitySim.Crowd.Bodies;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// Decides how people go on: at the places that they reach, at crosswalks, and when they have stayed long enough.
[UpdateIn<FrameStartGroup>, After<InitializationGroup>]
public sealed class PedestrianNodeSystem : GameSystem
{
    Query people = null!;
    CarsOnPaths cars = null!;
    Pavements pavements = null!;
    PedestrianSettingsConfig settings = null!;

    protected override void OnCreate()
    {
        cars = World.System<TrafficObstacleSystem>().Cars;
        Require<PavementsReference>();
        Require(people = Query().All<StateComponent, DestinationComponent, LocalTransform>().None<CustomMovementTag>());
    }

    protected override void OnUpdate()
    {
        pavements = World.Single<PavementsReference>().Value;
        settings = World.Config<PedestrianSettingsConfig>();
        var reach = settings.AchieveDistance * settings.AchieveDistance;
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var destinations = rows.Write<DestinationComponent>();
            var states = rows.Write<StateComponent>();
            foreach (var i in rows)
            {
                ref var state = ref states[i];
                ref var destination = ref destinations[i];
                if (state.ActionState == ActionState.Fallen)
                    continue;
                if (state.ActionState == ActionState.ScaryRunning && Time.Now >= state.Until)
                    state = new StateComponent(ActionState.MovingToNextTargetPoint);
                if (state.ActionState == ActionState.WaitForGreenLight ? MayCross(destination)
                    : state.IsWalking ? Vector3.DistanceSquared(transforms[i].Position, destination.Value) < reach
                    : Time.Now >= state.Until)
                    GoOn(rows, i, ref state, ref destination);
            }
        }
    }

    void GoOn(in Rows rows, int row, ref StateComponent state, ref DestinationComponent destination)
    {
        var node = destination.DestinationNode;
        if (state.ActionState == ActionState.WaitForGreenLight)
        {
            Set(rows, row, ref state, new StateComponent(ActionState.CrossingTheRoad));
            return;
        }
        var isAfraid = state.ActionState == ActionState.ScaryRunning;
        if (state.IsWalking && !isAfraid && Stay(node) is { } stay)
        {
            destination.Value = pavements.Graph[node].Position;
            destination.Heading = pavements.Graph[node].Heading;
            Set(rows, row, ref state, stay);
            return;
        }
        if (!state.IsWalking && state.ActionState != ActionState.Talking)
            pavements.Leave(node);
        if (state.ActionState != ActionState.Talking)
        {
            var next = pavements.ChooseNext(node, destination.PreviousDestinationNode, World.Random);
            destination = new DestinationComponent
                { DestinationNode = next, PreviousDestinationNode = node, Value = pavements.PointAt(next, node, World.Random) };
        }
        Set(rows, row, ref state, isAfraid ? state : new StateComponent(
            !pavements.Graph.IsCrossing(destination.PreviousDestinationNode, destination.DestinationNode)
                ? ActionState.MovingToNextTargetPoint
            : MayCross(destination) ? ActionState.CrossingTheRoad : ActionState.WaitForGreenLight));
    }

    static void Set(in Rows rows, int row, ref StateComponent state, in StateComponent next)
    {
        state = next;
        rows.Switch<OnPavementTag>(row, !next.IsOnRoad);
    }

    /// What one does at a place that isn't only on the way.
    StateComponent? Stay(int node)
    {
        var (action, time) = pavements.Graph[node].Type switch
        {
            Roads.Records.PedestrianNodeType.Idle => (ActionState.Idle, settings.IdleTime),
            Roads.Records.PedestrianNodeType.PublicStop => (ActionState.Idle, settings.StationTime),
            Roads.Records.PedestrianNodeType.Sit => (ActionState.Sitting, settings.SeatTime),
            _ => default,
        };
        return time != default && pavements.TryEnter(node)
            ? new StateComponent(action, Time.Now + float.Lerp(time.X, time.Y, World.Random.NextSingle())) : null;
    }

    /// By the lights, or where there are none, when no car comes that would have to brake hard.
    bool MayCross(in DestinationComponent destination)
    {
        ref readonly var start = ref pavements.Graph[destination.PreviousDestinationNode];
        if (start.Light >= 0)
            return pavements.Roads.StateOf(start.Light) == Roads.LightState.Green;
        var roads = World.Single<RoadMap>();
        foreach (var path in pavements.Graph.GetCrossedPaths(destination.PreviousDestinationNode))
            foreach (ref readonly var car in cars.On(path))
            {
                if (car.Speed < settings.CrosswalkMinSpeed)
                    continue;
                var place = roads.PlaceAt(path, car.Progress);
                var way = start.Position - place.Position;
                if (Vector3.Dot(way, place.Direction) > 0 && way.Length() < settings.CrosswalkBrakingRate * car.Speed)
                    return false;
            }
        return true;
    }
}
