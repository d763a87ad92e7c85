namespace Engine;

/// <summary>Sets the order in which behaviours are called. Lower values come first; the default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
