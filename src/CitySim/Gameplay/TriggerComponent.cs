namespace CitySim.Gameplay;

/// A place where something happens when the player comes there: by itself, or when he agrees.
public struct TriggerComponent(TriggerType type, bool isManual = true, bool isClosed = false) : IComponent
{
    public TriggerType TriggerType = type;
    public bool IsManual = isManual, IsClosed = isClosed;
}
