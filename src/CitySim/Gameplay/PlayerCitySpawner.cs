using CitySim.Bridge;
using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Npcs;

namespace CitySim.Gameplay;

/// <summary>Adds the player of the small game and the companions to a world, on foot or in a car.</summary>
public static class PlayerCitySpawner
{
    /// <summary>Distance in metres around the place within which the player and the companions appear.</summary>
    const float Spread = 2;

    /// <summary>Running speed of the player and the companions in metres per second.</summary>
    const float RunningSpeed = 4;

    /// <summary>Creates all characters and returns the player.</summary>
    public static Entity Spawn(EntityWorld world, PlayerSession session, Vector3 place, Quaternion rotation)
    {
        var player = Entity.None;
        var characters = session.CurrentSessionData.Characters;
        for (var i = 0; i < characters.Count; i++)
        {
            var (sin, cos) = MathF.SinCos(world.Random.NextSingle() * MathF.Tau);
            var npc = MakeNpc(world,
                new LocalTransform(place + new Vector3(sin, 0, cos) * (Spread * MathF.Sqrt(world.Random.NextSingle())), rotation));
            session.LinkNpc(npc, characters[i]);
            if (i > 0)
            {
                world.Add(npc, new PlayerMobNpcComponent(i - 1));
                world.Add<NpcTargetComponent>(npc);
                continue;
            }
            player = npc;
            world.Add<PlayerTag>(npc);
            world.Add<PlayerNpcComponent>(npc);
        }
        if (session.CurrentSessionData.CarData is { } car)
            BringCar(world, player, car, new LocalTransform(place, rotation));
        if (world.CountOf<CrossHairComponent>() == 0)
        {
            var crosshair = world.Create();
            world.Add<CrossHairComponent>(crosshair);
            world.Add<LocalTransform>(crosshair);
        }
        return player;
    }

    /// <summary>Creates the player's car: where it was left, or as a new one in which the player sits.</summary>
    static void BringCar(EntityWorld world, Entity player, CarData car, in LocalTransform place)
    {
        var isNew = car.Place.Scale == 0;
        var made = PlayerCarSpawner.Spawn(world, car.CarModel, isNew ? place : car.Place, health: car.CurrentHealth);
        if (isNew)
            world.System<PlayerInteractCarSystem>().EnterCar(player, made);
        else if (!made.IsNone)
            world.System<PlayerInteractCarSystem>().Leave(made);
    }

    static Entity MakeNpc(EntityWorld world, in LocalTransform place)
    {
        var npc = world.Create();
        world.Add(npc, place);
        world.Add<InputComponent>(npc);
        world.Add(npc, new NpcMovementComponent(RunningSpeed));
        world.Add(npc, new NpcTypeComponent(NpcType.Player));
        world.Add(npc, new FactionTypeComponent(FactionType.Player));
        world.Add<AliveTag>(npc);
        if (world.CountOf<Config<CrowdCatalogue>>() == 0)
            return npc;
        world.Add(npc, world.Config<CrowdCatalogue>().Draw(world.Random));
        world.Add<AnimationStateComponent>(npc);
        world.Add<GPUSkinTag>(npc);
        world.Add<CustomMovementTag>(npc);
        world.Switch<CustomMovementTag>(npc, false);
        return npc;
    }
}
