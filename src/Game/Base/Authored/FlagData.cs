/*
 * Fills static maps, mostly keyed by gameplay flag ID, from configuration tables. Init starts the
 * loads together and completes when the last has finished, so await it before relying on a map.
 * Load hands each table to a callback, and most callbacks use AddFlags, which skips entries
 * without a flag or value and keeps the first of a repeated flag. Nothing clears the maps, so a
 * second Init would log the known flags as repeated.
 */
using Engine.Animation;
using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

/// <summary>Assets and settings by gameplay flag. Loaded once at startup; if a table is missing, its map stays empty.</summary>
public static class FlagData
{
    /// <summary>
    /// Asset paths by flag. PrefabDB is filled from three tables that load at the same time; a flag
    /// found in several of them keeps the path that was added first.
    /// </summary>
    public static readonly Dictionary<int, string> PrefabDB = [], IconDB = [], TextureDB = [], AnimationDB = [], EffectDB = [];
    /// <summary>
    /// Item timelines are added before player timelines, so the item's timeline is kept if both use
    /// a flag.
    /// </summary>
    public static readonly Dictionary<int, TimelineAsset> TimelineDB = [];
    /// <summary>
    /// Entries with no validators are left out, so a missing key also covers a flag whose list is
    /// empty.
    /// </summary>
    public static readonly Dictionary<int, InteractValidatorItem[]> InteractValidatorDB = [];
    public static readonly Dictionary<int, InteractOperationInfo> InteractOperationDB = [];
    public static readonly Dictionary<int, InteractTransitionAssetItem> InteractTransitionDB = [];

    /// <summary>Templates of the objects that characters hold during animations on furniture, by the animation's path.</summary>
    public static readonly Dictionary<string, string> HeldTemplateDB = [];

    /// <summary>Names of the movements with which single items are used, by item ID. Other items have that of their kind.</summary>
    public static readonly Dictionary<int, string> UseItemAnimDB = [];

    public static Task Init() => Task.WhenAll(
        LoadIfThere<SOCfgAssetFlagToPath>("AssetConfig/SO_AssetFlagToPath", table => PrefabDB.AddFlags(table.flagMappings,
            mapping => mapping.flag, mapping => mapping.asset?.Address, table, "LoadPrefabDB")),
        LoadIfThere<SOCfgUseItemAnim>("AssetConfig/SO_UseItemAnim", table =>
        {
            // Assignment replaces an earlier movement of the same item, unlike AddFlags, which
            // keeps the first.
            foreach (var (item, movement) in table.ItemAnimConfigs ?? [])
                UseItemAnimDB[item] = movement;
        }),
        LoadPaths(PrefabDB, "SO_PrefabDB", "LoadPrefabDB"),
        LoadPaths(PrefabDB, "SO_ThingDB", "LoadPrefabDB"),
        LoadPaths(IconDB, "SO_IconDB", "LoadIconDB Icon"),
        LoadPaths(TextureDB, "SO_TextureDB", "LoadTextureDB Texture"),
        LoadPaths(AnimationDB, "SO_AnimationDB", "LoadAnimationDB Animation"),
        LoadPaths(EffectDB, "SO_EffectDB", "LoadEffectDB Effect"),
        Load<SOCfgTimeLine>("AssetConfig/SO_Timeline", table => TimelineDB.AddFlags(
            [.. table.ItemAnimConfigs ?? [], .. table.PlayerAnimConfigs ?? []], info => info.flag, info => info.timeline, table,
            "LoadInteractTimelineDB Timeline")),
        Load<InteractValidatorData>("InteractConfig/SO_InteractValidatorData", table => InteractValidatorDB.AddFlags(
            table.interactValidatorInfos, info => info.assetFlag, info => info.interactValidatorItems is { Length: > 0 } items ? items
            : null, table, "LoadInteractValidatorDB Validator")),
        Load<InteractOperationData>("InteractConfig/InteractOperationData", table => InteractOperationDB.AddFlags(
            table.InteractOperationInfos, info => info.itemFlag, info => info, table, "LoadInteractOperationDB Operation")),
        Load<SOCfgInteractTransition>("AssetConfig/SO_InteractTransitionAsset", static table =>
        {
            InteractTransitionDB.AddFlags(table.ItemAnimConfigs, info => info.flag, info => info, table,
                "LoadInteractTransitionDB InteractTransition");
            // Goes through the rows again because these templates are keyed by animation path: a
            // row whose flag is repeated or 0 still adds its templates.
            foreach (var row in table.ItemAnimConfigs ?? [])
            {
                // The loop transition shares the template of the gestures, so a row with two
                // gestures sets up to three keys.
                foreach (var path in row.GesturePaths.Append(row.LoopTransitionPath))
                    if (row.HeldTemplate != "")
                        HeldTemplateDB[path] = row.HeldTemplate;
                // Runs after the gestures, so the operation's template wins if both use the same
                // path.
                if (row.OperationTemplate != "")
                    HeldTemplateDB[row.OperationPath] = row.OperationTemplate;
            }
        }));

    static Task LoadPaths(Dictionary<int, string> map, string file, string what) => Load<SOCfgFlagAssets>("AssetConfig/" + file,
        table => map.AddFlags(table.AllAssetData, info => info.flag, info => info.assetPath, table, what));

    /// <summary>Loads a table that a game may do without.</summary>
    static Task LoadIfThere<T>(string file, Action<T> add) where T : DataAsset =>
        LoaderManager.ContainsKey($"Config/{file}.asset") ? Load(file, add) : Task.CompletedTask;

    /// <summary>
    /// A table that loads as null is skipped without calling the callback. Exceptions from loading
    /// or from the callback reach the caller of Init through the awaited task.
    /// </summary>
    static async Task Load<T>(string file, Action<T> add) where T : DataAsset
    {
        if (await LoaderManager.LoadAssetAsync<T>($"Config/{file}.asset") is { } table)
            add(table);
    }
}
