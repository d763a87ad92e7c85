using CitySim.Damage;
using CitySim.Police;
using CitySim.Traffic;

namespace CitySim.Workshop.Grounds;

/// <summary>Test scene: rows of physical cars that drive straight on. When the first row reaches the finish, all start again.</summary>
public sealed class CarRows(EntityWorld world, CarRowsSettings settings, float finish)
{
    /// <summary>Speed in metres per second that the cars hold.</summary>
    const float SpeedLimit = 30 / 3.6f;

    const float Fallen = -1;

    readonly List<(Entity Entity, ArcadeVehicleController Car)> cars = [];

    public int Count => cars.Count;

    /// <summary>Point halfway between the first and the last row.</summary>
    public Vector3 Middle => cars.Count == 0 ? default : (cars[0].Car.Transform.Position + cars[^1].Car.Transform.Position) / 2;

    /// <summary>Updates all cars. Call it once per frame.</summary>
    public void Update()
    {
        // The last car of the list is in the first row.
        if (cars.Count > 0 && cars[^1].Car.Transform.Position is var first && (first.Z > finish || first.Y < Fallen))
        {
            foreach (var (entity, _) in cars)
                world.Destroy(entity);
            cars.Clear();
        }
        else if (cars.Count == 0)
            Spawn();
        foreach (var (_, car) in cars)
            car.Throttle = car.Speed < SpeedLimit ? 1 : 0;
    }

    void Spawn()
    {
        var templates = new List<Entity>();
        foreach (var rows in world.Query().All<TrafficTemplate, TemplateTag>().WithTemplates())
            foreach (var i in rows)
                if (rows.Read<TrafficTemplate>()[i].Kind is { Weight: > 0, Bogie: 0, Paints.Length: > 0, Size.X: < 2.2f })
                    templates.Add(rows.Entities[i]);
        for (var row = 0; row < settings.Rows && templates.Count > 0; row++)
            for (var i = 0; i < settings.CountPerRow; i++)
            {
                var template = templates[(row + i) % templates.Count];
                var paints = world.Read<TrafficTemplate>(template).Kind.Paints;
                var place = new Vector3((i - (settings.CountPerRow - 1) / 2f) * settings.XOffset, 0.1f, row * settings.ZOffset);
                cars.Add(world.System<ArcadeVehicleManager>().Add(template, new LocalTransform(place, Quaternion.Identity), default,
                    paints[(row * 7 + i) % paints.Length], world.Config<TrafficCarSettingsConfig>().Health, FactionType.City));
            }
    }
}
