namespace CitySim.Gameplay;

/// <summary>A place where something happens when the player enters it, either at once or, if manual, after the player's consent.</summary>
public struct TriggerComponent(TriggerType type, bool isManual = true, bool isClosed = false) : IComponent
{
    public TriggerType TriggerType = type;
    public bool IsManual = isManual, IsClosed = isClosed;
}
