using CitySim.Crowd.Bodies;
using CitySim.Crowd.Stops;
using CitySim.Damage;
using CitySim.Navigation;
using CitySim.Roads.Records;
using CitySim.Roads;
using CitySim.Traffic;
using Engine.Drawing;

namespace CitySim.Crowd;

/// <summary>Decides what people do next: when they reach a node, wait at a crosswalk, have stayed long enough, or are held up.</summary>
[UpdateIn<FrameStartGroup>, After<InitializationGroup>]
public sealed class PedestrianNodeSystem : GameSystem
{
    /// <summary>Wetness of the ground, from 0 to 1, above which nobody sits outdoors.</summary>
    const float Damp = 0.25f;

    /// <summary>Seconds within which people get up from their seats when it begins to rain.</summary>
    const float Hurry = 8;

    Query people = null!;
    CarsOnPaths cars = null!;
    QueueWaitSystem queues = null!;
    ParkedCarSystem parked = null!;
    PedestrianCustomPathService orders = null!;
    Func<int, int, bool> mayGo = null!, staysOnPavement = null!;
    Pavements pavements = null!;
    PedestrianSettingsConfig settings = null!;
    RoadMap roads;

    /// <summary>Whether it is too wet for seats without a roof.</summary>
    internal static bool IsWet => Graphics.Daylight.Wetness > Damp;

    /// <summary>Lets a person return to the previous node.</summary>
    public void TurnBack(Entity person)
    {
        ref var way = ref World.Write<DestinationComponent>(person);
        way = Way(way.DestinationNode, way.PreviousDestinationNode);
        if (World.Read<StateComponent>(person).ActionState != ActionState.ScaryRunning)
            KeepOn(person);
    }

    /// <summary>Lets a person stand still, or walk on if <paramref name="waits"/> is false.</summary>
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

    /// <summary>Lets a person run away from a place until the given game time.</summary>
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
        var isWet = IsWet;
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
                    if (isWet && state.ActionState == ActionState.Sitting && state.Until > Time.Now + SeatedPose.GettingUp + Hurry
                        && pavements.Graph[destinations[i].DestinationNode].IsOpenSeat)
                        rows.Write<StateComponent>()[i].Until = Time.Now + SeatedPose.GettingUp + Hurry * World.Random.NextSingle();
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

    /// <summary>
    /// Returns whether the person still wants to stay at the node. Seats without a roof are avoided in the rain, and places where a player
    /// stands always.
    /// </summary>
    bool IsInviting(int node) => pavements.IsFree(node) && (pavements.Graph[node].IsOnTheWay || !IsStoodOn(pavements.Graph[node].Position))
        && !(pavements.Graph[node].IsOpenSeat && IsWet);

    static bool IsStoodOn(Vector3 place)
    {
        const float room = 0.6f;
        foreach (var player in RuntimeEntityAuthoring.Running)
            if (Vector3.DistanceSquared(player.Transform.Position, place) < room * room)
                return true;
        return false;
    }

    /// <summary>Lets a person walk past a place that was taken or a car that has gone.</summary>
    void PassBy(Entity person)
    {
        ref var way = ref World.Write<DestinationComponent>(person);
        var (from, place) = (way.PreviousDestinationNode, way.DestinationNode);
        var ahead = Vector3.Transform(Vector3.UnitZ, World.Read<LocalTransform>(person).Rotation);
        if (pavements.ChooseAhead(from, place, ahead, staysOnPavement) is var next && next != place)
            way = Way(from, next);
    }

    /// <summary>Returns whether the person has arrived. Places to stay must be reached exactly.</summary>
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

    /// <summary>Sends the person on from the current node, or after a talk to the previous destination.</summary>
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

    /// <summary>Lets a person walk on. On a crosswalk, lights no longer matter.</summary>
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

    /// <summary>Sets the activity, and marks whether the person is on the road, where cars have to stop.</summary>
    void Set(Entity person, ActionState state, double until = double.PositiveInfinity)
    {
        World.Write<StateComponent>(person) = new StateComponent(state, until);
        World.Switch<OnPavementTag>(person,
            state == ActionState.WaitForGreenLight || !IsCrossing(World.Read<DestinationComponent>(person)));
    }

    bool IsCrossing(in DestinationComponent way) => pavements.Graph.IsCrossing(way.PreviousDestinationNode, way.DestinationNode);

    /// <summary>Returns what people do at this node and for how long, or null if they only pass it or it is full.</summary>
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

    /// <summary>Returns whether a person may cross: by the light, or without one if no car comes that would have to brake hard.</summary>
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
