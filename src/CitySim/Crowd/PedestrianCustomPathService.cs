using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Navigation;

namespace CitySim.Crowd;

/// Sends people to a place of their ways. Who has come there goes on as he likes.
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

    /// He has come to a place, wherever he was going.
    internal void Reach(Entity person)
    {
        if (World.IsOn<CustomReachTargetTag>(person) && World.Read<Buffer<NodeSequenceElement>>(person).Count == 0)
            World.Switch<CustomReachTargetTag>(person, false);
    }

    /// Where he goes from the place that he has reached; -1 for whoever may choose.
    internal int Next(Entity person)
    {
        if (!World.IsOn<CustomReachTargetTag>(person))
            return -1;
        ref var way = ref World.Write<Buffer<NodeSequenceElement>>(person);
        var graph = World.Single<PavementsReference>().Value.Graph;
        var here = World.Read<DestinationComponent>(person).DestinationNode;
        // Something has driven him off his way.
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

    /// Not who is about to be gone through a door.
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
        // Whoever would come back past where he is turns round at once.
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
