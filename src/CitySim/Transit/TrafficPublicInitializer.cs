using CitySim.Traffic;

namespace CitySim.Transit;

/// Turns the templates of buses and trams into vehicles that serve lines.
public static class TrafficPublicInitializer
{
    public static void Initialize(EntityWorld world)
    {
        world.AddConfig(new TrafficPublicSettingsConfig());
        var templates = new Dictionary<string, (Entity Entity, CarKind Kind)>();
        foreach (var rows in world.Query().All<TrafficTemplate, TemplateTag>().WithTemplates())
            foreach (var i in rows)
                if (rows.Read<TrafficTemplate>()[i].Kind is var kind && (kind.Capacity > 0 || kind.Bogie > 0))
                    templates[kind.Name] = (rows.Entities[i], kind);
        foreach (var (entity, kind) in templates.Values)
            if (kind.Bogie > 0)
                world.Add(entity, new TrainComponent { Bogie = kind.Bogie });
        foreach (var (entity, kind) in templates.Values)
        {
            if (kind.Capacity == 0)
                continue;
            world.Add<TrafficFixedRouteComponent>(entity);
            world.Add(entity, new TrafficPublicIdleComponent { ServedNode = -1 });
            world.Add(entity, new CarCapacityComponent(kind.Capacity));
            if (kind.Bogie > 0)
                Couple(world, entity, kind, templates);
        }
    }

    /// A wagon of the wagon would follow in the same way.
    static void Couple(EntityWorld world, Entity train, CarKind kind, Dictionary<string, (Entity Entity, CarKind Kind)> templates)
    {
        var wagons = new Buffer<TrafficWagonElement>();
        var linked = new Buffer<LinkedEntity>();
        while (templates.TryGetValue(kind.Wagon, out var wagon))
        {
            world.Write<TrainComponent>(wagon.Entity).WagonOffset = kind.WagonOffset;
            world.Add(wagon.Entity, new TrafficWagonComponent(train));
            // It comes and goes with the first car.
            world.Remove<PooledEventTag>(wagon.Entity);
            wagons.Add(new TrafficWagonElement(wagon.Entity));
            linked.Add(new LinkedEntity(wagon.Entity));
            kind = wagon.Kind;
        }
        world.Add(train, wagons);
        world.Add(train, linked);
    }
}
