using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

/// <summary>A table of assets by gameplay flag. The assets are loaded together with the table.</summary>
public abstract class FlagMappings<T> : DataAsset where T : class
{
    public FlagMapping[] flagMappings = [];

    Dictionary<int, T>? flagIdLookup;

    public bool HasFlag(GameplayFlagItem flag) => Lookup.ContainsKey(flag.id);

    public T? GetByFlag(GameplayFlagItem flag)
    {
        if (Lookup.TryGetValue(flag.id, out var asset))
            return asset;
        Log.Warning($"Flag ID not found: {flag.id} in {Address}");
        return null;
    }

    Dictionary<int, T> Lookup
    {
        get
        {
            if (flagIdLookup == null)
                (flagIdLookup = []).AddFlags(flagMappings, mapping => mapping.flag, mapping => mapping.asset, this, GetType().Name);
            return flagIdLookup;
        }
    }

    public sealed class FlagMapping
    {
        public GameplayFlagItem flag;
        public T? asset;
    }
}
