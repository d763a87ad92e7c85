namespace Engine.Entities;

/// Names one thing of a world. An index is used again after its owner has gone, with another version.
public readonly record struct Entity(int Index, int Version)
{
    public static readonly Entity None;

    public bool IsNone => Index == 0;

    public override string ToString() => IsNone ? "none" : $"{Index}:{Version}";
}
