namespace Engine.Entities;

/// For every component and buffer element that names entities: what the copies of a group name are then the copies.
public interface IRemap
{
    /// Replaces each entity: `Wheel = map[Wheel]`.
    void Remap(EntityMap map);
}
