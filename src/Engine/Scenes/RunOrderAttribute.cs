namespace Engine;

/// Behaviours of a lower order run first in each pass; without the attribute the order is 0.
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
