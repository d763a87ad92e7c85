/*
 * Loads the animation tables once in OnInit and answers lookups from static dictionaries
 * afterwards. Two loads run side by side: one fills the named transitions, the timelines and the
 * configs by id, the other the two maps for NPC keys. Before they finish, lookups find nothing.
 * The NPC methods write into a map that the caller owns and leave its entry alone where nothing
 * suitable is found.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Animation;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;
using Key = Veyra.Gameplay.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Knows all movements of the game by name, and what each owner of a body plays under which name (the other part).
public sealed partial class AnimationManager : BaseManager<AnimationManager>
{
    const string Folder = "Config/AnimationConfig/";
    /// <summary>
    /// Ids in _allAnimationConfigs. TryGetBaseConfig asks for 31 first if the gender isn't 1, so 0
    /// counts as female too, and falls back to 30 if 31 wasn't loaded. Only a failure of that last
    /// step is logged.
    /// </summary>
    const int BaseGroup = 30, FemaleBaseGroup = 31;

    static readonly Dictionary<string, TimelineAsset> _allTimelines = [];
    static readonly Dictionary<string, Transition> _allTransitions = [];
    static readonly Dictionary<int, StatusAnimationConfig> _allAnimationConfigs = [];
    /// <summary>
    /// Kept apart from _allAnimationConfigs because the ids come from another table, and Load skips
    /// an id that is already present: an equal number would hide one of the two configs.
    /// </summary>
    static readonly Dictionary<int, StatusAnimationConfig> _allNpcAnimationConfigs = [];
    static readonly Dictionary<Key, NpcAnimationConfig> _allNpcAnimationConfigMap = [];
    /// <summary>
    /// Variants by slot. ReplaceNpcAnimationTransition looks here first and turns to
    /// _allNpcAnimationConfigMap only for keys that are missing here.
    /// </summary>
    static readonly Dictionary<Key, NpcAnimConfig> _allNewNpcAnimConfigMap = [];

    public static bool TryGetAnimationConfig(int id, [NotNullWhen(true)] out StatusAnimationConfig? config)
    {
        if (_allAnimationConfigs.TryGetValue(id, out config))
            return true;
        MLog.Error?.Log(LogModule.Animation + "AnimationManager TryGetAnimationConfig: GetAnimationConfig from allAnimationConfigs failed:" + id);
        return false;
    }

    /// What somebody plays with empty hands. Women have movements of their own.
    public static bool TryGetBaseConfig(uint gender, [NotNullWhen(true)] out StatusAnimationConfig? config) =>
        gender != 1 && _allAnimationConfigs.TryGetValue(FemaleBaseGroup, out config) || TryGetAnimationConfig(BaseGroup, out config);

    /// <summary>
    /// A miss isn't logged here, unlike in TryGetAnimationConfig.
    /// </summary>
    public static bool TryGetNpcAnimationConfig(int id, [NotNullWhen(true)] out StatusAnimationConfig? config) => _allNpcAnimationConfigs.TryGetValue(id, out config);

    public static bool TryGetTimeline(string key, [NotNullWhen(true)] out TimelineAsset? timeline) => _allTimelines.TryGetValue(key, out timeline);

    public static Transition? GetTransition(string key) => _allTransitions.GetValueOrDefault(key);

    /// Fills in what this group of people plays for each key; where it has nothing of its own, what all do.
    public static void TryGetNpcAnimationTransition(ConfigEnum.NpcAnimGroup group, Dictionary<Key, (Transition Transition, AnimLayers Layer)> map)
    {
        // Overwrites what the map already holds for a key, with the layer set to Base, so
        // replacements have to be made after this call. Keys without a transition for the group or
        // for Default are left as they are.
        foreach (var (key, config) in _allNpcAnimationConfigMap)
            if (OfGroup(config.npcTransitions, group) is { } transition)
                map[key] = (transition, AnimLayers.Base);
    }

    public static void TryGetNpcAnimationTimeline(ConfigEnum.NpcAnimGroup group, Dictionary<Key, TimelineAsset> map)
    {
        foreach (var (key, config) in _allNpcAnimationConfigMap)
            if (OfGroup(config.npcTimelines, group) is { } timeline)
                map[key] = timeline;
    }

    /// False when there is no such variant; the key then keeps what it had, or what all play.
    public static bool ReplaceNpcAnimationTransition(Key key, int slot, Dictionary<Key, (Transition Transition, AnimLayers Layer)> map, AnimLayers layer)
    {
        // A key that has variants never falls back to the common transition: if the slot is
        // missing, the map stays unchanged and the result is false.
        if (_allNewNpcAnimConfigMap.TryGetValue(key, out var slots))
        {
            if (slots.Find(slot) is not { } transition)
            {
                MLog.Error?.Log(LogModule.Animation + "AnimationManager ReplaceNpcAnimationTransition: " + key.ToString() + " not found");
                return false;
            }
            map[key] = (transition, layer);
            return true;
        }
        // The common transition is entered on the requested layer, yet the result is still false,
        // since it isn't the variant that was asked for. The warning is logged whether or not
        // there was a common one.
        if (_allNpcAnimationConfigMap.TryGetValue(key, out var config) && config.npcTransitions.TryGetValue(ConfigEnum.NpcAnimGroup.Default, out var common))
            map[key] = (common, layer);
        MLog.Warning?.Log(LogModule.Animation + "AnimationManager ReplaceNpcAnimationTransition: " + key.ToString() + " not configured");
        return false;
    }

    /// Who spawns a body next needs its movements at once, so the game waits for them.
    protected override Task OnInit() => Task.WhenAll(InitAllTransitions(), InitNpcAnimationConfigMap());

    static async Task InitAllTransitions()
    {
        if (await LoaderManager.LoadAssetAsync<CommonAnimationConfig>(Folder + "AllAnimationConfig.asset") is { } common)
            foreach (var (name, transition) in common.transitions)
                _allTransitions[name] = transition;
        if (await LoaderManager.LoadAssetAsync<TimelineConfig>(Folder + "AllTimelineConfig.asset") is { } timelines)
            foreach (var (name, timeline) in timelines.timelines)
                _allTimelines[name] = timeline;
        // The configs of one table load at the same time, but the NPC table starts only when this
        // one is done. OnInit completes after both.
        await Task.WhenAll(ConfigLoader.AnimationGroupMap.Values.Select(static group => Load(_allAnimationConfigs, group.id, group.assetPath)));
        await Task.WhenAll(ConfigLoader.NpcAniamtionMap.Values.Select(static npc => Load(_allNpcAnimationConfigs, npc.id, npc.animationConfigPath)));
    }

    static async Task InitNpcAnimationConfigMap()
    {
        // Without this asset both maps stay empty, which isn't logged here;
        // ReplaceNpcAnimationTransition then warns for each key it is asked for.
        if (await LoaderManager.LoadAssetAsync<NpcAnimationConfigMap>(Folder + "Npc/npc_anim_group_map.asset") is not { } map)
            return;
        foreach (var (key, config) in map.npcAnimationConfigMap)
            _allNpcAnimationConfigMap[key] = config;
        foreach (var (key, config) in map.NewNpcAnimationConfigMap)
            _allNewNpcAnimConfigMap[key] = config;
    }

    static async Task Load(Dictionary<int, StatusAnimationConfig> configs, int id, string path)
    {
        // The first config loaded for an id stays, and a later call for it does nothing.
        if (configs.ContainsKey(id))
            return;
        // An asset that comes back as null is logged and left out, and the other groups still
        // load. Lookups of its id then fail.
        if (await LoaderManager.LoadAssetAsync<StatusAnimationConfig>(path) is { } config)
            configs[id] = config;
        else
            MLog.Error?.Log(LogModule.Animation + "AnimationManager: animation group " + id + " can't be loaded from " + path);
    }

    /// <summary>
    /// Falls back to Default also if the group's entry is null. Returns null if neither exists,
    /// which makes the callers skip the key.
    /// </summary>
    static T? OfGroup<T>(Dictionary<ConfigEnum.NpcAnimGroup, T> groups, ConfigEnum.NpcAnimGroup group) where T : class =>
        groups.GetValueOrDefault(group) ?? groups.GetValueOrDefault(ConfigEnum.NpcAnimGroup.Default);
}
