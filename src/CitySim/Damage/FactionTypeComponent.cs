namespace CitySim.Damage;

/// To whom somebody belongs. Who has none belongs to the city.
public struct FactionTypeComponent(FactionType value) : IComponent
{
    public FactionType Value = value;
}
