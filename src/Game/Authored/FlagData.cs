/*
 * Fills one dictionary per kind of asset, from flag id to asset path, out of tables loaded by
 * Init. Await Init before reading them, since until then they may be empty or half filled.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Config;

/// Which asset each gameplay flag stands for. Filled once, when the game starts.
[StandIn("what flags mean for interaction and timelines")]
public static class FlagData
{
    public static readonly Dictionary<int, string> PrefabDB = [], IconDB = [], TextureDB = [], AnimationDB = [], EffectDB = [];

    /// <summary>
    /// The loads run side by side and may end in any order, which is fine because each fills a
    /// dictionary of its own.
    /// </summary>
    public static Task Init() => Task.WhenAll(
        Load(PrefabDB, "SO_PrefabDB", "LoadPrefabDB"), Load(IconDB, "SO_IconDB", "LoadIconDB Icon"), Load(TextureDB, "SO_TextureDB", "LoadTextureDB Texture"),
        Load(AnimationDB, "SO_AnimationDB", "LoadAnimationDB Animation"), Load(EffectDB, "SO_EffectDB", "LoadEffectDB Effect"));

    /// Of two entries for a flag the first counts.
    static async Task Load(Dictionary<int, string> map, string file, string what)
    {
        var path = $"Config/AssetConfig/{file}.asset";
        // A table that can't be loaded leaves its dictionary empty, and the other tables still
        // load.
        if (await LoaderManager.LoadAssetAsync<SOCfgFlagAssets>(path) is not { } table)
            return;
        foreach (var info in table.AllAssetData)
            if (!map.TryAdd(info.flag.id, info.assetPath))
                MLog.Error?.Log(LogModule.Config + " FlagData " + what + " Flag " + info.flag.id + " in " + path + " is already exists");
    }
}
