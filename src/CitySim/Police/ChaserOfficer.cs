namespace CitySim.Police;

/// <summary>An officer outside the patrol car. The car is null if another person has driven off with it.</summary>
public struct ChaserOfficer(ChasingCarBehaviour? car) : IComponent
{
    public readonly ChasingCarBehaviour? Car = car;

    /// <summary>Game time at which the officer reached the player and shouted; <c>double.MaxValue</c> if the officer hasn't.</summary>
    internal double ReachedAt = double.MaxValue;

    /// <summary>Game time until which a dead officer stays at least; 0 while alive.</summary>
    internal double LiesUntil;
}
