using CitySim.Crowd.Bodies;
using CitySim.Crowd.Stops;
using CitySim.Damage;
using CitySim.Navigation;
using CitySim.Roads.Records;
using CitySim.Roads;
using CitySim.Traffic;
using Engine.Drawing;

namespace CitySim.Crowd;

/// Decides how people go on: at the places that they reach, at crosswalks, when they have stayed long enough, and when something
/// holds them up.
[UpdateIn<FrameStartGroup>, After<InitializationGroup>]
public sealed class PedestrianNodeSystem : GameSystem
{
    /// Of the ground in the rain.
    const float Damp = 0.25f;

    Query people = null!;
    CarsOnPaths cars = null!;
    QueueWaitSystem queues = null!;
    ParkedCarSystem parked = null!;
    PedestrianCustomPathService orders = null!;
    Func<int, int, bool> mayGo = null!, staysOnPavement = null!;
    Pavements pavements = null!;
    PedestrianSettingsConfig settings = null!;
    RoadMap roads;
    bool isWet;

    /// He gives up where he was going, and goes back to where he came from.
    public void TurnBack(Entity person)
    {
        ref var way = ref World.Write<DestinationComponent>(person);
        way = Way(way.DestinationNode, way.PreviousDestinationNode);
        if (World.Read<StateComponent>(person).ActionState != ActionState.ScaryRunning)
            KeepOn(person);
    }

    /// He stands where he is, whatever he was about, until he is told to go on.
    internal void Wait(Entity person, bool waits)
    {
        pavements = World.Single<PavementsReference>().Value;
        if (!waits)
        {
            KeepOn(person);
            return;
        }
        pavements.LeavePlace(World.Read<StateComponent>(person), World.Read<DestinationComponent>(person));
        Set(person, ActionState.Waiting);
    }

    /// He runs away from there, until he has forgotten why.
    internal void Flee(Entity person, Vector3 from, double until)
    {
        pavements = World.Single<PavementsReference>().Value;
        var state = World.Read<StateComponent>(person);
        ref var way = ref World.Write<DestinationComponent>(person);
        var place = World.Read<LocalTransform>(person).Position;
        pavements.LeavePlace(state, way);
        if (!state.IsWalking || Vector3.Dot(way.Value - place, place - from) < 0)
            way = Way(way.DestinationNode, way.PreviousDestinationNode);
        Set(person, ActionState.ScaryRunning, until);
    }

    protected override void OnCreate()
    {
        cars = World.System<TrafficObstacleSystem>().Cars;
        queues = World.System<QueueWaitSystem>();
        parked = World.System<ParkedCarSystem>();
        orders = World.System<PedestrianCustomPathService>();
        staysOnPavement = (from, to) => !pavements.Graph.IsCrossing(from, to);
        mayGo = (from, to) => staysOnPavement(from, to) || MayCross(from);
        Require<PavementsReference>();
        Require<RoadMap>();
        Require(people = Query().All<StateComponent, DestinationComponent, LocalTransform, AliveTag>().None<CustomMovementTag>());
    }

    protected override void OnUpdate()
    {
        pavements = World.Single<PavementsReference>().Value;
        settings = World.Config<PedestrianSettingsConfig>();
        isWet = Graphics.Daylight.Wetness > Damp;
        roads = World.Single<RoadMap>();
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var destinations = rows.Read<DestinationComponent>();
            var states = rows.Read<StateComponent>();
            var movements = rows.Read<PedestrianMovementSettings>();
            foreach (var i in rows)
            {
                var person = rows.Entities[i];
                ref readonly var state = ref states[i];
                if (state.ActionState == ActionState.ScaryRunning && Time.Now >= state.Until)
                    KeepOn(person);
                if (state.ActionState == ActionState.WaitForGreenLight)
                {
                    if (MayCross(destinations[i].PreviousDestinationNode))
                        Set(person, ActionState.CrossingTheRoad);
                }
                else if (!state.IsWalking)
                {
                    if (Time.Now < state.Until)
                        continue;
                    if (state.ActionState == ActionState.Driving)
                        Commands<BeginInitializationCommands>().Destroy(person);
                    else
                        GoOn(person);
                }
                else if (IsNear(transforms[i].Position, destinations[i])
                    || movements[i].IsGoalTaken && pavements.Graph[destinations[i].DestinationNode].Type == PedestrianNodeType.Default)
                    Arrive(person);
                else if (movements[i].HeldUp > settings.Patience)
                {
                    World.Write<PedestrianMovementSettings>(person).HeldUp = 0;
                    TurnBack(person);
                }
                else if (state.ActionState == ActionState.MovingToNextTargetPoint && !IsInviting(destinations[i].DestinationNode)
                    && !World.IsOn<CustomReachTargetTag>(person))
                    PassBy(person);
            }
        }
    }

    /// Nobody sits down in the rain, but for below the roof of a stop, nor where a player stands.
    bool IsInviting(int node) => pavements.IsFree(node) && (pavements.Graph[node].IsOnTheWay || !IsStoodOn(pavements.Graph[node].Position))
        && !(isWet && pavements.Graph[node] is { Type: PedestrianNodeType.Sit, TrafficNode: <= 0 });

    static bool IsStoodOn(Vector3 place)
    {
        const float room = 0.6f;
        foreach (var player in RuntimeEntityAuthoring.Running)
            if (Vector3.DistanceSquared(player.Transform.Position, place) < room * room)
                return true;
        return false;
    }

    /// Somebody else was faster, or the car has gone: he walks on, as if he had never meant to stay there.
    void PassBy(Entity person)
    {
        ref var way = ref World.Write<DestinationComponent>(person);
        var (from, place) = (way.PreviousDestinationNode, way.DestinationNode);
        var ahead = Vector3.Transform(Vector3.UnitZ, World.Read<LocalTransform>(person).Rotation);
        if (pavements.ChooseAhead(from, place, ahead, staysOnPavement) is var next && next != place)
            way = Way(from, next);
    }

    /// Where somebody stays he goes to the very place.
    bool IsNear(Vector3 place, in DestinationComponent way)
    {
        ref readonly var goal = ref pavements.Graph[way.DestinationNode];
        var reach = goal.AchieveDistance > 0 ? goal.AchieveDistance
            : goal.Type == PedestrianNodeType.Default ? settings.AchieveDistance : settings.ExactDistance;
        return Vector3.DistanceSquared(place, way.Value) < reach * reach;
    }

    void Arrive(Entity person)
    {
        var state = World.Read<StateComponent>(person).ActionState;
        var node = World.Read<DestinationComponent>(person).DestinationNode;
        orders.Reach(person);
        World.System<TriggerNodeService>().Reach(person, node);
        if (state == ActionState.Entering || pavements.Graph[node].Type == PedestrianNodeType.TriggerAndDestroy)
        {
            queues.HasEntered(person);
            Commands<BeginInitializationCommands>().Destroy(person);
        }
        else if (pavements.Graph[node].Type == PedestrianNodeType.CarParking && parked.TryGetIn(node))
        {
            ref var way = ref World.Write<DestinationComponent>(person);
            way.Value = ParkedCarSystem.SeatAt(pavements, node);
            way.Heading = pavements.Graph[node].Heading + 90;
            Set(person, ActionState.Driving, Time.Now + settings.GettingIn);
        }
        else if (state != ActionState.ScaryRunning && Stay(node) is var (stay, time))
        {
            World.Write<DestinationComponent>(person).Heading = pavements.Graph[node].Heading;
            Set(person, stay, float.IsInfinity(time.Y) ? time.Y : Time.Now + float.Lerp(time.X, time.Y, World.Random.NextSingle()));
        }
        else
            GoOn(person);
    }

    /// From the place where he is, or after a talk to where he was going.
    void GoOn(Entity person)
    {
        var state = World.Read<StateComponent>(person);
        ref var way = ref World.Write<DestinationComponent>(person);
        pavements.LeavePlace(state, way);
        if (state.ActionState == ActionState.ScaryRunning)
        {
            var (from, here) = (way.PreviousDestinationNode, way.DestinationNode);
            way = Way(here, pavements.ChooseAhead(here, from, pavements.Graph[here].Position - pavements.Graph[from].Position, mayGo));
            Set(person, ActionState.ScaryRunning, state.Until);
            return;
        }
        if (state.ActionState != ActionState.Talking)
            way = Way(way.DestinationNode, orders.Next(person) is var next and >= 0 ? next
                : pavements.ChooseNext(way.DestinationNode, way.PreviousDestinationNode, World.Random));
        SetOut(person);
    }

    DestinationComponent Way(int from, int to) => new()
        { DestinationNode = to, PreviousDestinationNode = from, Value = pavements.PointAt(to, from, World.Random) };

    /// Who is on a crosswalk already doesn't look at lights.
    void KeepOn(Entity person) =>
        Set(person, IsCrossing(World.Read<DestinationComponent>(person))
            ? ActionState.CrossingTheRoad : ActionState.MovingToNextTargetPoint);

    void SetOut(Entity person)
    {
        var way = World.Read<DestinationComponent>(person);
        Set(person, pavements.Graph[way.DestinationNode].Type == PedestrianNodeType.House ? ActionState.Entering
            : !IsCrossing(way) ? ActionState.MovingToNextTargetPoint
            : MayCross(way.PreviousDestinationNode) ? ActionState.CrossingTheRoad : ActionState.WaitForGreenLight);
    }

    /// Cars stop for whoever is on the road.
    void Set(Entity person, ActionState state, double until = double.PositiveInfinity)
    {
        World.Write<StateComponent>(person) = new StateComponent(state, until);
        World.Switch<OnPavementTag>(person,
            state == ActionState.WaitForGreenLight || !IsCrossing(World.Read<DestinationComponent>(person)));
    }

    bool IsCrossing(in DestinationComponent way) => pavements.Graph.IsCrossing(way.PreviousDestinationNode, way.DestinationNode);

    /// What one does at a place that isn't only on the way, and for how long.
    (ActionState, Vector2)? Stay(int node)
    {
        ref readonly var place = ref pavements.Graph[node];
        (ActionState, Vector2)? stay = place.Type switch
        {
            PedestrianNodeType.Idle => (ActionState.Idle, settings.IdleTime),
            PedestrianNodeType.PublicStop => (ActionState.Idle, settings.StationTime),
            PedestrianNodeType.Sit => (ActionState.Sitting, place.TrafficNode > 0 ? settings.StationTime : settings.SeatTime),
            _ => null,
        };
        if (stay is var (state, _) && place.StayTime != default)
            stay = (state, place.StayTime);
        return stay != null && pavements.TryEnter(node) ? stay : null;
    }

    /// By the lights, or where there are none, when no car comes that would have to brake hard.
    bool MayCross(int node)
    {
        ref readonly var start = ref pavements.Graph[node];
        if (start.Light >= 0)
            return pavements.Roads.StateOf(start.Light) == LightState.Green;
        foreach (var path in pavements.Graph.GetCrossedPaths(node))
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
