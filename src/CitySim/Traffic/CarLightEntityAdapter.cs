using CitySim.Core;

namespace CitySim.Traffic;

/// <summary>Switches the lamp objects of a car that is shown as a scene object, as its driver brakes, reverses and turns.</summary>
public sealed class CarLightEntityAdapter : Behaviour
{
    /// <summary>Seconds for which an indicator is off, and then on.</summary>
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
