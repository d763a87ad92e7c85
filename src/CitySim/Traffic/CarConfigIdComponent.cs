namespace CitySim.Traffic;

/// The row of the game's table of vehicles for this model. Models without one stay in the traffic.
public struct CarConfigIdComponent(int value) : IComponent
{
    public int Value = value;
}
