/*
 * Makes people near a reported place run away for some seconds. Frighten only collects places; the
 * next OnUpdate passes each to FrightenAround and then empties the list. People in range leave
 * their place, may turn back along their way, and get a new ScaryRunning state.
 */
using CitySim.Crowd.Bodies;
using CitySim.Damage;

namespace CitySim.Crowd;

/// Those around something terrible run away.
[UpdateIn<FrameStartGroup>, After<PedestrianDeathSystem>]
public sealed class PedestrianFearSystem : GameSystem
{
    /// Metres around within which people run away, and for how many seconds.
    const float Seen = 14, Runs = 6;

    readonly List<Vector3> places = [];
    Query people = null!;

    public void Frighten(Vector3 place) => places.Add(place);

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        people = Query().All<StateComponent, DestinationComponent, LocalTransform, AliveTag>().None<CustomMovementTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var place in places)
            FrightenAround(place);
        places.Clear();
    }

    void FrightenAround(Vector3 place)
    {
        var pavements = World.Single<PavementsReference>().Value;
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                // Compares squares, and height counts too: someone 10 m away along both X and Z
                // has 200 > 196 and stays calm.
                if (Vector3.DistanceSquared(transforms[i].Position, place) > Seen * Seen)
                    continue;
                ref var state = ref rows.Write<StateComponent>()[i];
                ref var destination = ref rows.Write<DestinationComponent>()[i];
                // Needs the old state and destination, so it comes before both are overwritten.
                pavements.LeavePlace(state, destination);
                // Away from there, be it back.
                if (state.ActionState != ActionState.ScaryRunning
                    && Vector3.Dot(destination.Value - transforms[i].Position, place - transforms[i].Position) > 0)
                {
                    (destination.DestinationNode, destination.PreviousDestinationNode) =
                        (destination.PreviousDestinationNode, destination.DestinationNode);
                    // The nodes are already swapped, so this picks a point at the node the person
                    // came from.
                    destination.Value = pavements.PointAt(destination.DestinationNode, destination.PreviousDestinationNode, World.Random);
                }
                // Someone already running gets the full time again but keeps the direction, even
                // for a second place in the same update.
                state = new StateComponent(ActionState.ScaryRunning, Time.Now + Runs);
            }
        }
    }
}
