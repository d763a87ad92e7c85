namespace Engine.Entities;

/// A component of few values, by which entities are stored together: a query can ask for one of them. Compared by Equals.
public interface IShared : IComponent;
