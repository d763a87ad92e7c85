namespace Core;

/// Marks what waits for a feature that is still to come, and says which.
[AttributeUsage(AttributeTargets.All, AllowMultiple = true)]
public sealed class StandInAttribute(string missing) : Attribute
{
    public string Missing { get; } = missing;
}
