using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

static class FlagMap
{
    /// Of two entries for a flag the first counts, and the log names the flag. What lacks its flag or its value is left out.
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
