namespace Engine.Entities;

/// <summary>Access to components that exist only once, such as settings, the road network or the player.</summary>
public partial class EntityWorld
{
    readonly Dictionary<ComponentType, Query> singles = [];

    public int CountOf<T>() where T : struct, IComponent => Carriers<T>().Count;

    /// <summary>Returns the only entity with this component. Throws if there is none or more than one.</summary>
    public Entity EntityOf<T>() where T : struct, IComponent => Carriers<T>() is { Count: 1 } carrier ? carrier.First
        : throw new InvalidOperationException($"Exactly one entity must have {typeof(T)}, but {CountOf<T>()} do.");

    public ref readonly T Single<T>() where T : struct, IComponent => ref Read<T>(EntityOf<T>());

    Query Carriers<T>() where T : struct, IComponent
    {
        if (!singles.TryGetValue(ComponentType.Of<T>(), out var query))
            singles[ComponentType.Of<T>()] = query = Query().Present<T>();
        return query;
    }
}
