namespace Engine.Entities;

/// <summary>
/// A component with few different values. Entities with the same value are stored together, and a query can select one value. Values are
/// compared by Equals.
/// </summary>
public interface IShared : IComponent;
