using CitySim.Crowd.Bodies;
using CitySim.Crowd.Fear;
using CitySim.Damage;

namespace CitySim.Crowd;

/// Who has died falls, where somebody could see it or come upon him. Elsewhere he is just gone.
[UpdateIn<FrameStartGroup>, After<PedestrianHitSystem>]
public sealed class PedestrianDeathSystem : GameSystem
{
    /// Seconds for which he lies there, and until nobody looks; metres by which a hard blow throws him.
    const float Lies = 5, Thrown = 2;

    /// Metres from the camera within which one may turn round and expect to see him.
    const float Near = 40;

    /// Nobody falls as a ragdoll in a world without pictures.
    public PersonBodySystem? Bodies { get; set; }

    AreaTriggerSystem fear = null!;
    Query dead = null!;

    protected override void OnCreate()
    {
        fear = World.System<AreaTriggerSystem>();
        Require<PavementsReference>();
        Require<CullPointTag>();
        Require(dead = Query().All<StateComponent, DestinationComponent, LocalTransform, HealthComponent>().Disabled<AliveTag>());
    }

    protected override void OnUpdate()
    {
        var center = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position;
        foreach (var rows in dead)
        {
            var transforms = rows.Read<LocalTransform>();
            var states = rows.Read<StateComponent>();
            foreach (var i in rows)
            {
                if (states[i].ActionState == ActionState.Fallen)
                    continue;
                ref var state = ref rows.Write<StateComponent>()[i];
                ref var destination = ref rows.Write<DestinationComponent>()[i];
                var health = rows.Read<HealthComponent>()[i];
                var place = transforms[i].Position;
                World.Single<PavementsReference>().Value.LeavePlace(state, destination);
                state = new StateComponent(ActionState.Fallen, Time.Now + Lies);
                destination.Value = place + health.HitDirection with { Y = 0 } * (Thrown * health.ForceMultiplier);
                destination.Heading = MathF.Atan2(-health.HitDirection.X, -health.HitDirection.Z) * Angles.ToDegrees;
                rows.Switch<OnPavementTag>(i, false);
                rows.Switch<LyingTag>(i, true);
                if (Vector3.DistanceSquared(place, center) > Near * Near && !PoolEntitySystem.IsSeen(place))
                    Commands<EndInitializationCommands>().Destroy(rows.Entities[i]);
                else
                    Bodies?.TryFall(rows.Entities[i], health);
                fear.CreateScaryTrigger(place);
                MetrovaEvent.SendEvent(CityEvents.PedestrianDied, place, health.DamageDealerID);
                if (!health.IsShot && health.DamageDealerID != 0)
                    MetrovaEvent.SendEvent(CityEvents.PedestrianRunOver, place);
            }
        }
    }
}
