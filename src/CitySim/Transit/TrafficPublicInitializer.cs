using CitySim.Traffic;

namespace CitySim.Transit;

/// <summary>Adds to the templates of buses and trams what they need to serve lines.</summary>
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

    /// <summary>Links the wagons of a train to its template. Each kind may name a further wagon.</summary>
    static void Couple(EntityWorld world, Entity train, CarKind kind, Dictionary<string, (Entity Entity, CarKind Kind)> templates)
    {
        var wagons = new Buffer<TrafficWagonElement>();
        var linked = new Buffer<LinkedEntity>();
        while (templates.TryGetValue(kind.Wagon, out var wagon))
        {
            world.Write<TrainComponent>(wagon.Entity).WagonOffset = kind.WagonOffset;
            world.Add(wagon.Entity, new TrafficWagonComponent(train));
            // Wagons are created and removed together with the first car.
            world.Remove<PooledEventTag>(wagon.Entity);
            wagons.Add(new TrafficWagonElement(wagon.Entity));
            linked.Add(new LinkedEntity(wagon.Entity));
            kind = wagon.Kind;
        }
        world.Add(train, wagons);
        world.Add(train, linked);
    }
}
