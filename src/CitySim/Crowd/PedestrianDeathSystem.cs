using CitySim.Crowd.Bodies;
using CitySim.Crowd.Fear;
using CitySim.Damage;

namespace CitySim.Crowd;

/// <summary>Lets people who have died fall, if the player can see them or could come across them. Others are removed at once.</summary>
[UpdateIn<FrameStartGroup>, After<PedestrianHitSystem>]
public sealed class PedestrianDeathSystem : GameSystem
{
    /// <summary>Least number of seconds for which a dead person lies there; after that, the person is removed when nobody looks.</summary>
    const float Lies = 5;

    /// <summary>Distance in metres by which a hard hit throws a person.</summary>
    const float Thrown = 2;

    /// <summary>Distance in metres from the camera within which a dead person stays visible if the player turns round.</summary>
    const float Near = 40;

    /// <summary>Creates ragdolls for people who fall. Null in a world without graphics.</summary>
    public PersonBodySystem? Bodies { get; set; }

    /// <summary>Plays the cries of people who are hit. Null in a world without sounds.</summary>
    public ScreamSystem? Voices { get; set; }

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
        var center = World.CullPoint;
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
                Announce(rows.Entities[i], place, health);
            }
        }
    }

    /// <summary>Lets everybody notice a death: the victim cries out, people nearby run away, and the game reacts.</summary>
    internal void Announce(Entity victim, Vector3 place, in HealthComponent health)
    {
        Voices?.Cry(victim);
        fear.CreateScaryTrigger(place);
        MetrovaEvent.SendEvent(CityEvents.PedestrianDied, place, health.DamageDealerID);
        if (!health.IsShot && health.DamageDealerID != 0)
            MetrovaEvent.SendEvent(CityEvents.PedestrianRunOver, place);
    }
}
