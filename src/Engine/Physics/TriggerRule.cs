namespace Engine.Physics;

/// <summary>Determines whether a query finds triggers.</summary>
public enum TriggerRule
{
    Include,
    Ignore,
}
