using System.Runtime.InteropServices;

namespace Core;

public static partial class ListEx
{
    /// <summary>Returns the list's storage. The span is invalid after the list has grown.</summary>
    public static Span<T> AsSpan<T>(this List<T>? list) => CollectionsMarshal.AsSpan(list);

    public static bool CheckIndexValid<T>(this IReadOnlyList<T> self, int index) => index >= 0 && index < self.Count;

    /// <summary>
    /// Returns whether the list contains any of the other elements. True if there are no other elements, unless the list itself is empty.
    /// </summary>
    public static bool ContainsAny<T>(this List<T>? self, List<T>? other)
    {
        if (self is not { Count: > 0 })
            return false;
        return other is not { Count: > 0 } || other.Exists(self.Contains);
    }

    /// <summary>
    /// Changes the length of the list. The factory creates new elements; <paramref name="onRemove"/> is called with each removed element
    /// and its index.
    /// </summary>
    public static void Resize<T>(this List<T> list, int newSize, Func<T>? factory = null, Action<T, int>? onRemove = null)
    {
        while (list.Count < newSize)
            list.Add(factory == null ? default! : factory());
        while (list.Count > newSize)
        {
            onRemove?.Invoke(list[^1], list.Count - 1);
            list.RemoveAt(list.Count - 1);
        }
    }
}
