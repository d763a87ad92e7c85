namespace CitySim.Traffic.Wrecks;

/// <summary>Draws the wrecks of cars.</summary>
[UpdateIn<PresentationGroup>, After<TrafficDrawSystem>]
public sealed class WreckDrawSystem : GameSystem
{
    static readonly (float, float) burnt = (0.05f, -1);

    Query wrecks = null!;

    protected override void OnCreate() => Require(wrecks = Query().All<CarWreck>());

    protected override void OnUpdate()
    {
        if (World.System<TrafficDrawSystem>().Drawn is not { } drawn)
            return;
        foreach (var rows in wrecks)
            foreach (var i in rows)
            {
                ref readonly var wreck = ref rows.Read<CarWreck>()[i];
                drawn.Add(wreck.Kind, wreck.Body.Transform.Position, wreck.Body.Transform.Rotation,
                    new CarLook(default, 0, 0) { HasDriver = false, Hit = burnt });
            }
    }
}
