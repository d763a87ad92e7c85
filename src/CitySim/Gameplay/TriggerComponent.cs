namespace CitySim.Gameplay;

/// <summary>A box around its entity's place in which something happens when the player enters it.</summary>
public struct TriggerComponent(TriggerInteractType interactType, TriggerType triggerType, bool isClosed = false,
    bool availableByDefault = false) : IComponent
{
    /// <summary>Length in metres of each edge of a trigger that has no size of its own.</summary>
    public const float DefaultTriggerSize = 2.5f;

    public TriggerInteractType InteractType = interactType;
    public TriggerType TriggerType = triggerType;

    /// <summary>Closed triggers do nothing, unless they are <see cref="AvailableByDefault"/>.</summary>
    public bool IsClosed = isClosed, AvailableByDefault = availableByDefault;

    public Vector3 Size = new(DefaultTriggerSize);

    public readonly bool IsOpen => AvailableByDefault || !IsClosed;
}
