using CitySim.Core;
using CitySim.Damage;
using CitySim.Police;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;

namespace CitySim.Gameplay;

/// Makes cars that the player of the small game can drive.
public static class PlayerCarSpawner
{
    /// None when there is no such model.
    public static Entity Spawn(EntityWorld world, int model, in LocalTransform place, Vector3 velocity = default, int health = 0)
    {
        if (FindTemplate(world, model) is not { IsNone: false } template)
            return Entity.None;
        var kind = world.Read<TrafficTemplate>(template).Kind;
        var body = ArcadeVehicleController.Make(kind, place.Position, place.Rotation);
        body.Body.Velocity = velocity;
        body.Object.Add<CarMarker>().Faction = FactionType.Player;
        var car = world.Create();
        world.Add(car, new PlayerCar(body));
        world.Add(car, place);
        world.Add<TrafficMovementComponent>(car);
        world.Add(car, new BoundsComponent(kind.Center, kind.Size / 2));
        world.Add(car, new CarModelComponent(model, kind.Paints[0]));
        world.Add(car, new HealthComponent(health > 0 ? health : world.Config<TrafficCarSettingsConfig>().Health));
        world.Add(car, new FactionTypeComponent(FactionType.Player));
        world.Add<CarHitReactionData>(car);
        world.Add<HasDriverTag>(car);
        world.Add<AliveTag>(car);
        return car;
    }

    /// Of the traffic's cars of that model.
    internal static Entity FindTemplate(EntityWorld world, int model)
    {
        foreach (var rows in world.Query().All<TrafficTemplate, TemplateTag, CarModelComponent>().WithTemplates())
            foreach (var i in rows)
                if (rows.Read<CarModelComponent>()[i].Value == model)
                    return rows.Entities[i];
        return Entity.None;
    }
}
