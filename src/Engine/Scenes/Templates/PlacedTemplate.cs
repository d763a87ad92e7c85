namespace Engine;

/// Stands for another template: its copy appears below this object.
public sealed class PlacedTemplate : Component
{
    Template? template = null;

    protected override void Awake() => template?.Instantiate(Transform);
}
