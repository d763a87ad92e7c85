namespace CitySim.Traffic;

/// What a model of car can do. Metres and seconds.
public struct TrafficSettingsComponent : IComponent
{
    public float MaxSpeed, Acceleration, Wheelbase;
}
