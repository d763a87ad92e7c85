namespace Core;

/// <summary>Marks code that waits for a missing feature, and names it.</summary>
[AttributeUsage(AttributeTargets.All, AllowMultiple = true)]
public sealed class StandInAttribute(string missing) : Attribute
{
    public string Missing { get; } = missing;
}
