using CitySim.Core;

namespace CitySim.Traffic;

/// On the shape of a car that is a scene object: its lamps are objects, too, which go on and off as its driver brakes, backs up and turns.
public sealed class CarLightEntityAdapter : Behaviour
{
    /// Seconds for which an indicator is off, and then on.
    const double BlinkerFrequency = 0.4;

    CityBody? car;
    BlinkerState blinker;
    double blinksSince;

    public SceneObject[] LeftBlinkers { get; set; } = [];

    public SceneObject[] RightBlinkers { get; set; } = [];

    public SceneObject[] BrakingLights { get; set; } = [];

    public SceneObject[] ReverseLights { get; set; } = [];

    protected override void LateUpdate()
    {
        car ??= Object.GetInParents<CityBody>();
        var hasDriver = car != null && car.World.Exists(car.Owner) && car.World.IsOn<HasDriverTag>(car.Owner);
        var wanted = hasDriver ? car!.World.Read<VehicleLightComponent>(car.Owner).BlinkerState : BlinkerState.None;
        if (wanted != blinker)
            (blinker, blinksSince) = (wanted, Time.Now);
        var isLit = (Time.Now - blinksSince) % (BlinkerFrequency * 2) >= BlinkerFrequency;
        Switch(LeftBlinkers, isLit && blinker == BlinkerState.Left);
        Switch(RightBlinkers, isLit && blinker == BlinkerState.Right);
        Switch(BrakingLights, hasDriver && car!.World.Read<SpeedComponent>(car.Owner).IsBraking);
        Switch(ReverseLights, hasDriver && car!.World.Read<TrafficMovementComponent>(car.Owner).IsBackwards);
    }

    static void Switch(SceneObject[] lamps, bool isOn)
    {
        foreach (var lamp in lamps)
            lamp.IsActive = isOn;
    }
}
