namespace Engine.Entities;

/// What an entity may carry: a struct of data, or an empty one as a tag. A reference to an object is allowed, and shared by instances.
public interface IComponent;
