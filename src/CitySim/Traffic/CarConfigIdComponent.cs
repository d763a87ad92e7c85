namespace CitySim.Traffic;

/// <summary>The row of this model in the game's table of vehicles. Players can't take a car without this component.</summary>
public struct CarConfigIdComponent(int value) : IComponent
{
    public int Value = value;
}
