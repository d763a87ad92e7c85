using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

static class FlagMap
{
    /// <summary>
    /// Adds all entries that have a flag and a value. If a flag appears twice, its first entry is used and the flag is logged.
    /// </summary>
    internal static void AddFlags<TEntry, TValue>(this Dictionary<int, TValue> map, TEntry?[]? entries,
        Func<TEntry, GameplayFlagItem> flagOf, Func<TEntry, TValue?> valueOf, DataAsset table, string what) where TEntry : class
        where TValue : class
    {
        var repeated = new SortedSet<int>();
        foreach (var entry in entries ?? [])
            if (entry != null && flagOf(entry).id is > 0 and var flag && valueOf(entry) is { } value && !map.TryAdd(flag, value))
                repeated.Add(flag);
        if (repeated.Count > 0)
            MLog.Error?.Log(LogModule.Config + " FlagData " + what + " Flag " + string.Join(", ", repeated) + " in " + table.Address
                + " is already exists");
    }
}
