namespace Engine.Entities;

/// What one entity alone carries: settings, the road network, the player.
public partial class EntityWorld
{
    readonly Dictionary<ComponentType, Query> singles = [];

    public int CountOf<T>() where T : struct, IComponent => Carriers<T>().Count;

    /// Throws when nobody carries it, or several do.
    public Entity EntityOf<T>() where T : struct, IComponent => Carriers<T>() is { Count: 1 } carrier ? carrier.First
        : throw new InvalidOperationException($"One entity should carry {typeof(T)}, and {CountOf<T>()} do.");

    public ref readonly T Single<T>() where T : struct, IComponent => ref Read<T>(EntityOf<T>());

    Query Carriers<T>() where T : struct, IComponent
    {
        if (!singles.TryGetValue(ComponentType.Of<T>(), out var query))
            singles[ComponentType.Of<T>()] = query = Query().Present<T>();
        return query;
    }
}
