namespace CitySim.Crowd;

/// <summary>Holds the pavements. There is one entity with it while the city has pedestrians.</summary>
public readonly struct PavementsReference(Pavements value) : IComponent
{
    public readonly Pavements Value = value;
}
