/*
 * Keeps one ReferenceCollection per concrete class and forwards each request to it. Get and
 * Release are the two ends of an object's use, while Add and Remove adjust a class's stock by a
 * count. The lookup goes through GetReferenceCollection, which creates a missing collection on
 * first use. Release looks up the object's runtime type, so an object held through a base class or
 * interface still reaches the collection of its own class.
 */
namespace Veyra.Base.Interface;

/// <summary>
/// A pool for bindable values, lists and dictionaries. It works like <see cref="ReferencePool"/>, but is separate from it.
/// </summary>
public static class BindReferencePool
{
    /// <summary>
    /// Keyed by exact type: BindField&lt;int&gt; and MInt32 have separate collections, although one
    /// derives from the other.
    /// </summary>
    static readonly Dictionary<Type, ReferenceCollection> referenceCollections = [];

    /// <summary>Number of classes in the pool.</summary>
    public static int Count => referenceCollections.Count;

    public static T Get<T>() where T : class, IBindReference, new() => GetReferenceCollection(typeof(T)).Get<T>();

    /// <summary>
    /// The cast throws InvalidCastException if the class isn't an IBindReference, which the generic
    /// overload already rules out at compile time.
    /// </summary>
    public static IBindReference Get(Type referenceType) => (IBindReference)GetReferenceCollection(referenceType).Get();

    /// <summary>Resets an object and returns it to the pool. It must not be released twice.</summary>
    public static void Release(IBindReference reference) =>
        GetReferenceCollection((reference ?? throw new ArgumentException("Reference is invalid.")).GetType()).Release(reference);

    public static void Add<T>(int count) where T : class, IBindReference, new() => Add(typeof(T), count);

    public static void Add(Type referenceType, int count) => GetReferenceCollection(referenceType).Add(count);

    public static void Remove<T>(int count) where T : class, IBindReference => Remove(typeof(T), count);

    public static void Remove(Type referenceType, int count) => GetReferenceCollection(referenceType).Remove(count);

    public static void RemoveAll<T>() where T : class, IBindReference => RemoveAll(typeof(T));

    public static void RemoveAll(Type referenceType) => GetReferenceCollection(referenceType).RemoveAll();

    public static ReferencePoolInfo[] GetAllReferencePoolInfos() =>
        [.. referenceCollections.Values.Select(collection => new ReferencePoolInfo(
        collection.ReferenceType, collection.UnusedReferenceCount, collection.UsingReferenceCount, collection.GetReferenceCount,
        collection.ReleaseReferenceCount, collection.AddReferenceCount, collection.RemoveReferenceCount))];

    public static void ClearAll()
    {
        foreach (var collection in referenceCollections.Values)
            collection.RemoveAll();
        // Drops the collections too, so Count returns to 0 and the next request for a class
        // creates a new collection.
        referenceCollections.Clear();
    }

    /// <summary>
    /// Even a query or removal for an unknown class registers an empty collection and so raises
    /// Count. A null type throws ArgumentException.
    /// </summary>
    public static ReferenceCollection GetReferenceCollection(Type referenceType)
    {
        if (!referenceCollections.TryGetValue(referenceType ?? throw new ArgumentException("Reference type is invalid."),
            out var collection))
            referenceCollections[referenceType] = collection = new ReferenceCollection(referenceType);
        return collection;
    }
}
