namespace Engine.Entities;

/// <summary>
/// Implemented by all components: structs with data, or empty structs as tags. Objects that a component refers to are shared by its copies.
/// </summary>
public interface IComponent;
