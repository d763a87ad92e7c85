namespace CitySim.Transit.Trains;

/// <summary>The pavement node where people wait for a vehicle that doesn't drive on the roads.</summary>
public struct CustomStopComponent : IComponent
{
    public int StopNode;
}
