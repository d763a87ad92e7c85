using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The animation sets of the game, by the number of their group.
[StandIn("timelines and the sets of NPCs")]
public sealed class AnimationManager : BaseManager<AnimationManager>
{
    static readonly Dictionary<int, StatusAnimationConfig> _allAnimationConfigs = [];

    public static bool TryGetAnimationConfig(int id, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out StatusAnimationConfig? config) =>
        _allAnimationConfigs.TryGetValue(id, out config);

    protected override Task OnInit() => Task.WhenAll(ConfigLoader.AnimationGroupMap.Values.Select(static group => Load(group.id, group.assetPath)));

    static async Task Load(int id, string path)
    {
        if (await LoaderManager.LoadAssetAsync<StatusAnimationConfig>(path) is { } config)
            _allAnimationConfigs[id] = config;
        else
            MLog.Error?.Log(LogModule.Animation + "AnimationManager: animation group " + id + " can't be loaded from " + path);
    }
}
