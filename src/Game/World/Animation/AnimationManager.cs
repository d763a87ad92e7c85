/*
 * Fills static tables with animations and timelines at start-up and answers lookups from them.
 * OnInit runs two loaders side by side: one reads the named transitions and timelines and then the
 * animation groups of two config tables, the other reads the NPC animations by key. The tables are
 * static, so a lookup made before loading ends sees only what has arrived so far. An asset that
 * loads as null leaves its entries out, so callers must handle a false or null result.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Animation;

/// <summary>Loads all animations and timelines, and finds them by name, group or key. The other part of the class plays them.</summary>
public sealed partial class AnimationManager : BaseManager<AnimationManager>
{
    const string Folder = "Config/AnimationConfig/";

    /// <summary>Animation group of men with empty hands.</summary>
    internal const int BaseGroup = 30;

    /// <summary>Animation group of women with empty hands.</summary>
    const int FemaleBaseGroup = 31;

    static readonly Dictionary<string, TimelineAsset> allTimelines = [];
    static readonly Dictionary<string, Transition> allTransitions = [];
    /// <summary>
    /// Kept apart from the NPC configs because the ids come from different config tables, so the
    /// same number can stand for a different config in each.
    /// </summary>
    static readonly Dictionary<int, StatusAnimationConfig> allAnimationConfigs = [];
    static readonly Dictionary<int, StatusAnimationConfig> allNpcAnimationConfigs = [];
    static readonly Dictionary<Key, NpcAnimationConfig> allNpcAnimationConfigMap = [];
    static readonly Dictionary<Key, NpcAnimConfig> allNewNpcAnimConfigMap = [];

    /// <summary>
    /// Logs an error on a miss, so it suits ids that are expected to exist.
    /// </summary>
    public static bool TryGetAnimationConfig(int id, [NotNullWhen(true)] out StatusAnimationConfig? config)
    {
        if (allAnimationConfigs.TryGetValue(id, out config))
            return true;
        MLog.Error?.Log(LogModule.Animation + "AnimationManager TryGetAnimationConfig: GetAnimationConfig from allAnimationConfigs failed:"
            + id);
        return false;
    }

    /// <summary>Returns the animations for empty hands. Women have their own set.</summary>
    public static bool TryGetBaseConfig(uint gender, [NotNullWhen(true)] out StatusAnimationConfig? config) =>
        gender != 1 && allAnimationConfigs.TryGetValue(FemaleBaseGroup, out config) || TryGetAnimationConfig(BaseGroup, out config);

    /// <summary>
    /// A miss isn't logged here, unlike in TryGetAnimationConfig; the caller decides whether it
    /// matters.
    /// </summary>
    public static bool TryGetNpcAnimationConfig(int id, [NotNullWhen(true)] out StatusAnimationConfig? config) =>
        allNpcAnimationConfigs.TryGetValue(id, out config);

    public static bool TryGetTimeline(string key, [NotNullWhen(true)] out TimelineAsset? timeline) =>
        allTimelines.TryGetValue(key, out timeline);

    public static Transition? GetTransition(string key) => allTransitions.GetValueOrDefault(key);

    /// <summary>
    /// Fills the map with the animations of this group of people. Keys without an animation for the group get the default one.
    /// </summary>
    public static void TryGetNpcAnimationTransition(ConfigEnum.NpcAnimGroup group,
        Dictionary<Key, (Transition Transition, AnimLayers Layer)> map)
    {
        // A key with neither a version for the group nor a default one is skipped, so an entry
        // that the caller's map already has for it stays.
        foreach (var (key, config) in allNpcAnimationConfigMap)
            if (OfGroup(config.npcTransitions, group) is { } transition)
                map[key] = (transition, AnimLayers.Base);
    }

    public static void TryGetNpcAnimationTimeline(ConfigEnum.NpcAnimGroup group, Dictionary<Key, TimelineAsset> map)
    {
        foreach (var (key, config) in allNpcAnimationConfigMap)
            if (OfGroup(config.npcTimelines, group) is { } timeline)
                map[key] = timeline;
    }

    /// <summary>Assigns the variant in the given slot to the key. Returns false if there is no such variant.</summary>
    public static bool ReplaceNpcAnimationTransition(Key key, int slot, Dictionary<Key, (Transition Transition, AnimLayers Layer)> map,
        AnimLayers layer)
    {
        // A key with numbered slots is settled in this block. If the slot is missing, the map
        // keeps its entry and the default animation isn't tried.
        if (allNewNpcAnimConfigMap.TryGetValue(key, out var slots))
        {
            if (slots.Find(slot) is not { } transition)
            {
                MLog.Error?.Log(LogModule.Animation + "AnimationManager ReplaceNpcAnimationTransition: " + key.ToString() + " not found");
                return false;
            }
            map[key] = (transition, layer);
            return true;
        }
        // A key without slots gets the animation of the Default group, if there is one. The result
        // is still false, so false doesn't mean that the map is unchanged.
        if (allNpcAnimationConfigMap.TryGetValue(key, out var config)
            && config.npcTransitions.TryGetValue(ConfigEnum.NpcAnimGroup.Default, out var common))
            map[key] = (common, layer);
        MLog.Warning?.Log(LogModule.Animation + "AnimationManager ReplaceNpcAnimationTransition: " + key.ToString() + " not configured");
        return false;
    }

    /// <summary>Loads everything before the game continues, because the first body that spawns needs its animations at once.</summary>
    protected override Task OnInit() => Task.WhenAll(InitAllTransitions(), InitNpcAnimationConfigMap());

    static async Task InitAllTransitions()
    {
        if (await LoaderManager.LoadAssetAsync<CommonAnimationConfig>(Folder + "AllAnimationConfig.asset") is { } common)
            foreach (var (name, transition) in common.transitions)
                allTransitions[name] = transition;
        if (await LoaderManager.LoadAssetAsync<TimelineConfig>(Folder + "AllTimelineConfig.asset") is { } timelines)
            foreach (var (name, timeline) in timelines.timelines)
                allTimelines[name] = timeline;
        // The loads within a group table run side by side, but the NPC table starts only after
        // this one is done.
        await Task.WhenAll(ConfigLoader.AnimationGroupMap.Values.Select(static group =>
            Load(allAnimationConfigs, group.id, group.assetPath)));
        await Task.WhenAll(ConfigLoader.NpcAniamtionMap.Values.Select(static npc =>
            Load(allNpcAnimationConfigs, npc.id, npc.animationConfigPath)));
    }

    static async Task InitNpcAnimationConfigMap()
    {
        // Without this asset both NPC key tables stay empty, so the methods that fill a map from
        // them add nothing.
        if (await LoaderManager.LoadAssetAsync<NpcAnimationConfigMap>(Folder + "Npc/npc_anim_group_map.asset") is not { } map)
            return;
        foreach (var (key, config) in map.npcAnimationConfigMap)
            allNpcAnimationConfigMap[key] = config;
        foreach (var (key, config) in map.NewNpcAnimationConfigMap)
            allNewNpcAnimConfigMap[key] = config;
    }

    /// <summary>
    /// Skips an id that already has a config, so a repeated load doesn't replace it. A null result
    /// is logged and leaves the id out, and the other loads go on.
    /// </summary>
    static async Task Load(Dictionary<int, StatusAnimationConfig> configs, int id, string path)
    {
        if (configs.ContainsKey(id))
            return;
        if (await LoaderManager.LoadAssetAsync<StatusAnimationConfig>(path) is { } config)
            configs[id] = config;
        else
            MLog.Error?.Log(LogModule.Animation + "AnimationManager: animation group " + id + " can't be loaded from " + path);
    }

    /// <summary>
    /// Falls back to Default when the group has no entry or a null one, and returns null if Default
    /// is missing too. The class constraint matters: a miss must give null for the ?? to work.
    /// </summary>
    static T? OfGroup<T>(Dictionary<ConfigEnum.NpcAnimGroup, T> groups, ConfigEnum.NpcAnimGroup group) where T : class =>
        groups.GetValueOrDefault(group) ?? groups.GetValueOrDefault(ConfigEnum.NpcAnimGroup.Default);
}
