namespace Engine.Physics;

/// Whether a query sees colliders that are triggers.
public enum TriggerRule
{
    Include,
    Ignore,
}
