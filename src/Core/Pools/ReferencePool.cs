namespace Core;

/// <summary>Pools of resettable objects, one for each type. Release each object exactly once. Main thread only.</summary>
public static class ReferencePool
{
    static readonly Dictionary<Type, ReferenceCollection> referenceCollections = [];

    /// <summary>Number of types that have a pool.</summary>
    public static int Count => referenceCollections.Count;

    public static T Get<T>() where T : class, IReference, new() => Collection<T>.Current.Get<T>();

    public static IReference Get(Type type) => Of(type).Get();

    /// <summary>Resets an object and returns it to its pool.</summary>
    public static void Release(IReference reference)
    {
        if (reference is null)
            throw new ArgumentException("Reference is invalid.");
        Of(reference.GetType()).Release(reference);
    }

    public static void Add<T>(int count) where T : class, IReference, new() => Add(typeof(T), count);

    public static void Add(Type type, int count) => Of(type).Add(count);

    public static void Remove<T>(int count) where T : class, IReference => Remove(typeof(T), count);

    public static void Remove(Type type, int count) => Of(type).Remove(count);

    public static void RemoveAll<T>() where T : class, IReference => RemoveAll(typeof(T));

    public static void RemoveAll(Type type) => Of(type).RemoveAll();

    public static ReferencePoolInfo[] GetAllReferencePoolInfos() =>
        [.. referenceCollections.Values.Select(collection => collection.Info)];

    public static void ClearAll()
    {
        foreach (var collection in referenceCollections.Values)
            collection.Drop();
        referenceCollections.Clear();
    }

    static ReferenceCollection Of(Type type)
    {
        if (!referenceCollections.TryGetValue(type ?? throw new ArgumentException("Reference type is invalid."), out var collection))
            referenceCollections[type] = collection = new ReferenceCollection(type);
        return collection;
    }

    /// <summary>Caches the collection of a type, so that generic calls need no look-up.</summary>
    static class Collection<T>
    {
        static ReferenceCollection? known;

        internal static ReferenceCollection Current => known is { IsDropped: false } ? known : known = Of(typeof(T));
    }
}
