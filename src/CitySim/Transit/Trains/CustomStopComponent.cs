namespace CitySim.Transit.Trains;

/// On whatever takes in people and doesn't drive on the roads: the place where they wait for it.
public struct CustomStopComponent : IComponent
{
    public int StopNode;
}
