namespace Engine.Entities;

/// <summary>
/// Must be implemented by components and buffer items that refer to entities. When a group of entities is copied, it lets the copies refer
/// to each other.
/// </summary>
public interface IRemap
{
    /// <summary>Replaces each reference, for example <c>Wheel = map[Wheel]</c>.</summary>
    void Remap(EntityMap map);
}
