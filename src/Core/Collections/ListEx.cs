using System.Runtime.InteropServices;

namespace Core;

public static partial class ListEx
{
    /// The list's own storage, until it grows.
    public static Span<T> AsSpan<T>(this List<T>? list) => CollectionsMarshal.AsSpan(list);

    public static bool CheckIndexValid<T>(this IReadOnlyList<T> self, int index) => index >= 0 && index < self.Count;

    /// True also when nothing is asked for; an empty list contains nothing.
    public static bool ContainsAny<T>(this List<T>? self, List<T>? other)
    {
        if (self is not { Count: > 0 })
            return false;
        return other is not { Count: > 0 } || other.Exists(self.Contains);
    }

    /// New places are made by the factory; what goes at the end is first shown to onRemove with its index.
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
