using System.Runtime.InteropServices;

namespace Veyra.Framework.Lib;

public static class ListEx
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

    /// The first index whose element is not before the target; the end of the range when there is none. The list is sorted.
    public static int LowerBound<T, K>(this List<T> list, K target, Func<T, K> keyOf, Comparison<K> compare, int index = 0, int count = -1) =>
        Search(list, index, count, item => compare(keyOf(item), target) < 0);

    public static int LowerBound<T>(this List<T> list, T target, Comparison<T> compare, int index = 0, int count = -1) =>
        Search(list, index, count, item => compare(item, target) < 0);

    /// The first index whose element comes after the target.
    public static int UpperBound<T, K>(this List<T> list, K target, Func<T, K> keyOf, Comparison<K> compare, int index = 0, int count = -1) =>
        Search(list, index, count, item => compare(keyOf(item), target) <= 0);

    public static int UpperBound<T>(this List<T> list, T target, Comparison<T> compare, int index = 0, int count = -1) =>
        Search(list, index, count, item => compare(item, target) <= 0);

    /// The index is where the target stands or would have to be put.
    public static bool BinarySearch<T, K>(this List<T> list, K target, Func<T, K> keyOf, Comparison<K> compare, out int index)
    {
        index = list.LowerBound(target, keyOf, compare);
        return index < list.Count && compare(keyOf(list[index]), target) == 0;
    }

    public static bool BinarySearch<T>(this List<T> list, T target, Comparison<T> compare, out int index)
    {
        index = list.LowerBound(target, compare);
        return index < list.Count && compare(list[index], target) == 0;
    }

    static int Search<T>(List<T> list, int index, int count, Func<T, bool> isBefore)
    {
        var (low, high) = (index, count < 0 ? list.Count : index + count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (isBefore(list[middle]))
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }
}
