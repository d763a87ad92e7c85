/*
 * Finds positions in sorted lists by halving a range. The LowerBound and UpperBound overloads
 * bring their arguments into one form, a key map and a comparison, and pass them to Search with a
 * limit of 0 or 1. BinarySearch goes through Find, which runs the same search and then tests the
 * element found for equality. The list must already be sorted by the same key and comparison,
 * because nothing here checks it and another order gives a meaningless index.
 */
namespace Core;

/// <summary>Searches sorted lists without allocating. Elements are compared directly or by a key, using functions or objects.</summary>
public static partial class ListEx
{
    /// <summary>Returns the index of the first element that isn't before the target, or the end of the range.</summary>
    public static int LowerBound<T>(this List<T> list, T target, Compare<T> compare) =>
        Search(list, 0, list.Count, target, new Self<T>(), new ByFunction<T>(compare), 0);

    public static int LowerBound<T>(this List<T> list, T target, ICompare<T> compare) =>
        Search(list, 0, list.Count, target, new Self<T>(), compare, 0);

    /// <summary>
    /// The target is a key, so the caller needs no complete element to search for. The pattern runs
    /// once for each element examined.
    /// </summary>
    public static int LowerBound<T, K>(this List<T> list, K target, MatchPattern<T, K> pattern, Compare<K> compare) =>
        Search(list, 0, list.Count, target, new ByPattern<T, K>(pattern), new ByFunction<K>(compare), 0);

    public static int LowerBound<T, K>(this List<T> list, K target, IMap<T, K> map, ICompare<K> compare) =>
        Search(list, 0, list.Count, target, map, compare, 0);

    /// <summary>
    /// Searches from index up to, but not including, index + count. The result counts from the
    /// start of the list, so an empty range returns index itself.
    /// </summary>
    public static int LowerBound<T>(this List<T> list, int index, int count, T target, Compare<T> compare) =>
        Search(list, index, count, target, new Self<T>(), new ByFunction<T>(compare), 0);

    public static int LowerBound<T>(this List<T> list, int index, int count, T target, ICompare<T> compare) =>
        Search(list, index, count, target, new Self<T>(), compare, 0);

    public static int LowerBound<T, K>(this List<T> list, int index, int count, K target, MatchPattern<T, K> pattern, Compare<K> compare) =>
        Search(list, index, count, target, new ByPattern<T, K>(pattern), new ByFunction<K>(compare), 0);

    public static int LowerBound<T, K>(this List<T> list, int index, int count, K target, IMap<T, K> map, ICompare<K> compare) =>
        Search(list, index, count, target, map, compare, 0);

    /// <summary>Returns the index of the first element after the target, or the end of the range.</summary>
    public static int UpperBound<T>(this List<T> list, T target, Compare<T> compare) =>
        Search(list, 0, list.Count, target, new Self<T>(), new ByFunction<T>(compare), 1);

    /// <summary>
    /// Subtracting the LowerBound of the same target gives the number of elements equal to it.
    /// </summary>
    public static int UpperBound<T>(this List<T> list, T target, ICompare<T> compare) =>
        Search(list, 0, list.Count, target, new Self<T>(), compare, 1);

    public static int UpperBound<T, K>(this List<T> list, K target, MatchPattern<T, K> pattern, Compare<K> compare) =>
        Search(list, 0, list.Count, target, new ByPattern<T, K>(pattern), new ByFunction<K>(compare), 1);

    public static int UpperBound<T, K>(this List<T> list, K target, IMap<T, K> map, ICompare<K> compare) =>
        Search(list, 0, list.Count, target, map, compare, 1);

    public static int UpperBound<T>(this List<T> list, int index, int count, T target, Compare<T> compare) =>
        Search(list, index, count, target, new Self<T>(), new ByFunction<T>(compare), 1);

    public static int UpperBound<T>(this List<T> list, int index, int count, T target, ICompare<T> compare) =>
        Search(list, index, count, target, new Self<T>(), compare, 1);

    public static int UpperBound<T, K>(this List<T> list, int index, int count, K target, MatchPattern<T, K> pattern, Compare<K> compare) =>
        Search(list, index, count, target, new ByPattern<T, K>(pattern), new ByFunction<K>(compare), 1);

    public static int UpperBound<T, K>(this List<T> list, int index, int count, K target, IMap<T, K> map, ICompare<K> compare) =>
        Search(list, index, count, target, map, compare, 1);

    /// <summary>
    /// Searches for the target. <paramref name="index"/> is its position, or the position where it would have to be inserted.
    /// </summary>
    public static bool BinarySearch<T>(this List<T> list, T target, Compare<T> compare, out int index) =>
        Find(list, target, new Self<T>(), new ByFunction<T>(compare), out index);

    public static bool BinarySearch<T>(this List<T> list, T target, ICompare<T> compare, out int index) =>
        Find(list, target, new Self<T>(), compare, out index);

    /// <summary>
    /// If several elements have the target key, index is that of the first one.
    /// </summary>
    public static bool BinarySearch<T, K>(this List<T> list, K target, MatchPattern<T, K> pattern, Compare<K> compare, out int index) =>
        Find(list, target, new ByPattern<T, K>(pattern), new ByFunction<K>(compare), out index);

    public static bool BinarySearch<T, K>(this List<T> list, K target, IMap<T, K> map, ICompare<K> compare, out int index) =>
        Find(list, target, map, compare, out index);

    static bool Find<T, K, TMap, TCompare>(List<T> list, K target, TMap map, TCompare order, out int index)
        where TMap : IMap<T, K> where TCompare : ICompare<K>
    {
        // A limit of 0 gives the lower bound, which is also where a missing target can be inserted
        // without breaking the order.
        index = Search(list, 0, list.Count, target, map, order, 0);
        // The index equals list.Count if the list is empty or all elements come before the target,
        // so it must be tested before the element is read.
        return index < list.Count && order.Compare(map.Map(list[index]), target) == 0;
    }

    /// <summary>
    /// Returns the index of the first element for which the comparison with the target returns <paramref name="limit"/> or more, or the end
    /// of the range.
    /// </summary>
    static int Search<T, K, TMap, TCompare>(List<T> list, int index, int count, K target, TMap map, TCompare order, int limit)
        where TMap : IMap<T, K> where TCompare : ICompare<K>
    {
        // Elements of the range before low are known to compare below the limit, and those from
        // high on to reach it. The search ends when the two meet.
        var low = index;
        var high = index + count;
        while (low < high)
        {
            // In 2, 4, 4, 7 with target 4, limit 0 examines indexes 2, 1 and 0 and returns 1,
            // while limit 1 examines 2 and 3 and returns 3.
            var middle = (low + high) / 2;
            // The element comes first and the target second, so a negative result means that the
            // element lies before the target. With limit 1, equal elements are passed over too.
            if (order.Compare(map.Map(list[middle]), target) < limit)
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }

    /// <summary>
    /// Makes the element its own key, so that searches without a key can use the same code.
    /// </summary>
    readonly struct Self<T> : IMap<T, T>
    {
        public T Map(T x) => x;
    }

    /// <summary>
    /// Being a struct that is passed as a type parameter, this adapter is neither allocated nor
    /// boxed.
    /// </summary>
    readonly struct ByPattern<T, K>(MatchPattern<T, K> pattern) : IMap<T, K>
    {
        public K Map(T x) => pattern(x);
    }

    readonly struct ByFunction<T>(Compare<T> compare) : ICompare<T>
    {
        public int Compare(T x, T y) => compare(x, y);
    }
}
