namespace CitySim.Traffic;

/// <summary>Abilities of a car and the temper of its driver, in metres and seconds.</summary>
public struct TrafficSettingsComponent : IComponent
{
    public float MaxSpeed, Acceleration, Wheelbase;

    /// <summary>Factor for the speed; above 1 for drivers in a hurry.</summary>
    public float Haste;
}
