using CitySim.Damage;
using CitySim.Police;
using CitySim.Traffic;

namespace CitySim.Gameplay;

/// <summary>Creates cars that the player of the small game can drive.</summary>
public static class PlayerCarSpawner
{
    /// <summary>Creates a car. Returns <c>Entity.None</c> if there is no such model.</summary>
    public static Entity Spawn(EntityWorld world, int model, in LocalTransform place, Vector3 velocity = default, int health = 0)
    {
        if (FindTemplate(world, model) is not { IsNone: false } template)
            return Entity.None;
        var (car, body) = world.System<ArcadeVehicleManager>().Add(template, place, velocity,
            world.Read<TrafficTemplate>(template).Kind.Paints[0],
            health > 0 ? health : world.Config<TrafficCarSettingsConfig>().Health, FactionType.Player);
        world.Add(car, new PlayerCar(body));
        world.Add(car, new FactionTypeComponent(FactionType.Player));
        return car;
    }

    /// <summary>Returns the traffic's template for this model, or <c>Entity.None</c>.</summary>
    internal static Entity FindTemplate(EntityWorld world, int model)
    {
        foreach (var rows in world.Query().All<TrafficTemplate, TemplateTag, CarModelComponent>().WithTemplates())
            foreach (var i in rows)
                if (rows.Read<CarModelComponent>()[i].Value == model)
                    return rows.Entities[i];
        return Entity.None;
    }
}
