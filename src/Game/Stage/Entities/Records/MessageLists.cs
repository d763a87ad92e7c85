using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Compares and copies lists of messages without allocating memory.</summary>
static class MessageLists
{
    internal static void ReplaceWith<T>(this List<T> list, PBList<T> values) where T : new()
    {
        list.Clear();
        for (var i = 0; i < values.Count; i++)
            list.Add(values[i]);
    }

    /// <summary>Removes the values that aren't in the message and appends those that are new. The others keep their order.</summary>
    internal static void MergeWith<T>(this List<T> list, PBList<T> values) where T : new()
    {
        for (var i = list.Count - 1; i >= 0; i--)
            if (!values.Contains(list[i]))
                list.RemoveAt(i);
        for (var i = 0; i < values.Count; i++)
            if (!list.Contains(values[i]))
                list.Add(values[i]);
    }

    internal static bool Has<T, TKey>(this PBList<T> list, TKey key, Func<T, TKey, bool> match) where T : new()
    {
        for (var i = 0; i < list.Count; i++)
            if (match(list[i], key))
                return true;
        return false;
    }
}
