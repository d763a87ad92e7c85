namespace Core;

/// Resettable objects that come and go often, kept by type. Main thread only. Who gets one releases it exactly once.
public static class ReferencePool
{
    static readonly Dictionary<Type, ReferenceCollection> referenceCollections = [];

    /// The number of types seen so far.
    public static int Count => referenceCollections.Count;

    public static T Get<T>() where T : class, IReference, new() => Collection<T>.Current.Get<T>();

    public static IReference Get(Type type) => Of(type).Get();

    /// Clears it and keeps it for the next who asks for its type.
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

    /// Saves the typed road the look-up.
    static class Collection<T>
    {
        static ReferenceCollection? known;

        internal static ReferenceCollection Current => known is { IsDropped: false } ? known : known = Of(typeof(T));
    }
}
