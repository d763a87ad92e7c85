namespace CitySim.Crowd;

/// On one entity, while people walk.
public readonly struct PavementsReference(Pavements value) : IComponent
{
    public readonly Pavements Value = value;
}
