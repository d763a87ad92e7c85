using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Navigation;

namespace CitySim.Crowd;

/// <summary>Sends people to a node of the pavements. After their arrival, they walk on as they like.</summary>
[UpdateIn<FrameStartGroup>, After<InitializationGroup>, Before<PedestrianNodeSystem>]
public sealed class PedestrianCustomPathService : EntityCustomPathServiceBase
{
    readonly List<int> found = [];
    PavementSearch? search;

    public override void ChangeIdleState(Entity agent, bool isIdle)
    {
        if (World.IsOn<AliveTag>(agent) && isIdle != IsIdle(agent) && (!isIdle || CanFollow(agent)))
            World.System<PedestrianNodeSystem>().Wait(agent, isIdle);
    }

    public override void GetPathPoints(Entity agent, List<Vector3> points)
    {
        points.Clear();
        if (!World.IsOn<CustomReachTargetTag>(agent))
            return;
        points.Add(World.Read<LocalTransform>(agent).Position);
        points.Add(World.Read<DestinationComponent>(agent).Value);
        foreach (var element in World.Read<Buffer<NodeSequenceElement>>(agent).Span)
            points.Add(World.Single<PavementsReference>().Value.Graph[element.Node].Position);
    }

    /// <summary>Notes that the person has reached a node, which may be the last one of the way.</summary>
    internal void Reach(Entity person)
    {
        if (World.IsOn<CustomReachTargetTag>(person) && World.Read<Buffer<NodeSequenceElement>>(person).Count == 0)
            World.Switch<CustomReachTargetTag>(person, false);
    }

    /// <summary>Returns the next node on the ordered way, or -1 if the person may choose.</summary>
    internal int Next(Entity person)
    {
        if (!World.IsOn<CustomReachTargetTag>(person))
            return -1;
        ref var way = ref World.Write<Buffer<NodeSequenceElement>>(person);
        var graph = World.Single<PavementsReference>().Value.Graph;
        var here = World.Read<DestinationComponent>(person).DestinationNode;
        // The person was driven off the ordered way, for example by fear.
        if (way.Count > 0 && !graph.GetConnected(here).Contains(way[0].Node) && !TryLead(ref way, here, way[way.Count - 1].Node))
            way.Clear();
        if (way.Count == 0)
        {
            World.Switch<CustomReachTargetTag>(person, false);
            return -1;
        }
        var next = way[0].Node;
        way.RemoveAt(0);
        return next;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<PavementsReference>();
    }

    protected override Query FindCandidates() => Query().All<StateComponent, LocalTransform>();

    protected override bool IsIdle(Entity agent) => World.Read<StateComponent>(agent).ActionState == ActionState.Waiting;

    /// <summary>Returns whether the person can be sent anywhere. People who enter a door or a car, or have fallen, can't.</summary>
    protected override bool CanFollow(Entity agent) => World.TryRead<StateComponent>(agent, out var state) && World.IsOn<AliveTag>(agent)
        && !World.IsOn<CustomMovementTag>(agent)
        && state.ActionState is not (ActionState.Entering or ActionState.Driving or ActionState.Fallen);

    protected override PathStatus Find(Entity agent, int target)
    {
        var graph = World.Single<PavementsReference>().Value.Graph;
        if ((uint)target >= (uint)graph.Count)
            return PathStatus.TargetNotExist;
        var place = World.Read<DestinationComponent>(agent);
        var way = new Buffer<NodeSequenceElement>();
        if (!TryLead(ref way, place.DestinationNode, target))
            return PathStatus.NotFound;
        // If the way leads back past the person, the person turns round at once.
        var state = World.Read<StateComponent>(agent);
        var turnsBack = (state.IsWalking || state.ActionState == ActionState.WaitForGreenLight)
            && way.Count > 0 && way[0].Node == place.PreviousDestinationNode;
        if (turnsBack)
            way.RemoveAt(0);
        World.Add(agent, way);
        World.Add<CustomReachTargetTag>(agent);
        World.Switch<CustomReachTargetTag>(agent, true);
        if (turnsBack)
            World.System<PedestrianNodeSystem>().TurnBack(agent);
        else if (state.ActionState is ActionState.Idle or ActionState.Sitting or ActionState.Talking)
            World.Write<StateComponent>(agent).Until = Math.Min(state.Until, Time.Now + SeatedPose.GettingUp);
        return PathStatus.Found;
    }

    protected override bool HasArrived(Entity agent) => !World.IsOn<CustomReachTargetTag>(agent);

    protected override void Release(Entity agent)
    {
        World.Remove<CustomReachTargetTag>(agent);
        World.Remove<Buffer<NodeSequenceElement>>(agent);
        ChangeIdleState(agent, false);
    }

    bool TryLead(ref Buffer<NodeSequenceElement> way, int from, int to)
    {
        search ??= new PavementSearch(World.Single<PavementsReference>().Value.Graph);
        if (!search.Find(from, to, found))
            return false;
        way.Clear();
        foreach (var node in found)
            if (node != from)
                way.Add(new NodeSequenceElement(node));
        return true;
    }
}
