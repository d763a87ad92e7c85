/*
 * Runs actions over sequences at once, not lazily, and tests sequences for null or emptiness.
 */
namespace Core;

public static class CollectionEx
{
    public static IEnumerable<T> ForEach<T>(this IEnumerable<T> source, Action<T> action)
    {
        foreach (var item in source)
            action(item);
        // Returns the source itself, so a lazy source runs again when the result is enumerated.
        return source;
    }

    public static IEnumerable<T> ForEach<T>(this IEnumerable<T> source, Action<T, int> action)
    {
        var index = 0;
        foreach (var item in source)
            action(item, index++);
        return source;
    }

    public static bool IsNullOrEmpty<T>(this IEnumerable<T>? source) => source == null || !source.Any();
}
