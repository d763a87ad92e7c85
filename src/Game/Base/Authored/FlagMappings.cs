using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

/// <summary>A table of assets by gameplay flag. The assets are loaded together with the table.</summary>
public abstract class FlagMappings<T> : DataAsset where T : class
{
    public FlagMapping[] flagMappings = [];

    Dictionary<int, T?>? flagIdLookup;

    public bool HasFlag(GameplayFlagItem flag) => HasFlagId(flag.id);

    public bool HasFlagId(int flagId) => Lookup.ContainsKey(flagId);

    /// <summary>Returns the asset of the flag, or null if there is none. A flag that isn't in the table is logged.</summary>
    protected T? Find(int flagId)
    {
        if (!Lookup.TryGetValue(flagId, out var asset) && flagId != 0)
            Log.Warning($"Flag ID not found: {flagId} in {Address}");
        return asset;
    }

    Dictionary<int, T?> Lookup => flagIdLookup ??= BuildLookupDictionary();

    Dictionary<int, T?> BuildLookupDictionary()
    {
        var lookup = new Dictionary<int, T?>();
        foreach (var mapping in flagMappings)
            if (mapping.flag.id != 0 && !lookup.TryAdd(mapping.flag.id, mapping.asset))
                Log.Warning($"Duplicate flag found: {mapping.flag.id} in {Address}. Only the first mapping will be used.");
        return lookup;
    }

    public sealed class FlagMapping
    {
        public GameplayFlagItem flag;
        public T? asset;
    }
}
