using CitySim.Crowd.Fear;

namespace CitySim.Crowd;

/// People whom a vehicle hits fall, and those around run away. A slow one only pushes them aside.
[UpdateIn<FrameStartGroup>, After<PedestrianNodeSystem>]
public sealed class PedestrianHitSystem : GameSystem
{
    /// Metres a second from which somebody falls.
    const float LeastSpeed = 3;

    /// How far one is thrown, by the speed of the car; seconds until he is taken away, when nobody looks.
    const float Thrown = 0.28f, Lies = 5;

    readonly List<Vector3> falls = [];
    Query people = null!;

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        people = Query().All<StateComponent, DestinationComponent, LocalTransform, StandingTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var marker in CarMarker.Running)
            if (marker.Velocity.LengthSquared() > 0.04f)
                Hit(marker);
        foreach (var place in falls)
            World.System<AreaTriggerSystem>().CreateScaryTrigger(place);
        falls.Clear();
    }

    void Hit(CarMarker marker)
    {
        var reach = marker.Size.Length();
        var radius = World.Config<PedestrianSettingsConfig>().ColliderRadius;
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                var place = transforms[i].Position;
                if (Vector3.DistanceSquared(place, marker.Transform.Position) > reach * reach || !marker.Touches(place, radius))
                    continue;
                var away = (place - marker.Transform.Position) with { Y = 0 };
                if (marker.Velocity.Length() < LeastSpeed)
                {
                    rows.Write<LocalTransform>()[i].Position += Vector3.Normalize(away + new Vector3(0.001f, 0, 0)) * (2 * Time.Delta);
                    continue;
                }
                ref var state = ref rows.Write<StateComponent>()[i];
                ref var destination = ref rows.Write<DestinationComponent>()[i];
                LeavePlace(state, destination);
                state = new StateComponent(ActionState.Fallen, Time.Now + Lies);
                destination.Value = place + marker.Velocity with { Y = 0 } * Thrown;
                destination.Heading = MathF.Atan2(-marker.Velocity.X, -marker.Velocity.Z) * Angles.ToDegrees;
                rows.Switch<StandingTag>(i, false);
                rows.Switch<OnPavementTag>(i, false);
                falls.Add(place);
            }
        }
    }

    void LeavePlace(in StateComponent state, in DestinationComponent destination)
    {
        if (state.Stays)
            World.Single<PavementsReference>().Value.Leave(destination.DestinationNode);
    }
}
