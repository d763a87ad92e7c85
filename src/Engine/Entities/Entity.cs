namespace Engine.Entities;

/// <summary>Identifies an entity of a world. The index is reused after the entity was destroyed, with another version.</summary>
public readonly record struct Entity(int Index, int Version)
{
    public static readonly Entity None;

    public bool IsNone => Index == 0;

    public override string ToString() => IsNone ? "none" : $"{Index}:{Version}";
}
