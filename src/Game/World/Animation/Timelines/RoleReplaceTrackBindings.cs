using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Replaces the models of a timeline by other bodies, such as the player's own. Belongs on the timeline player's object.</summary>
public sealed class RoleReplaceTrackBindings : Component
{
    readonly Dictionary<SceneObject, List<TimelineTrack>> bindingDict = [];

    public List<SceneObject> sourceList = [];

    /// <summary>
    /// Binds the source models' tracks to the targets, in the same order. Hides all sources; the caller shows the targets.
    /// </summary>
    public void ReplaceBindings(List<SceneObject> targetList)
    {
        if (sourceList.Count < targetList.Count)
        {
            MLog.Error?.Log(LogModule.Gameplay + "RoleReplaceTrackBindings ReplaceBindings: sourceList.Count < targetList.Count");
            return;
        }
        var player = Get<TimelinePlayer>();
        for (var i = 0; i < sourceList.Count; i++)
        {
            sourceList[i].IsActive = false;
            if (i >= targetList.Count || player == null)
                continue;
            foreach (var track in bindingDict.GetValueOrDefault(sourceList[i]) ?? [])
                if (track is ActivationTrack)
                    player.Bind(track, targetList[i]);
                else if (track is AnimationTrack && targetList[i].Get<LayerPlayer>() is { } body)
                    player.Bind(track, body);
        }
    }

    /// <summary>Moves the replacements to the sources' places in the scene, then replaces the bindings.</summary>
    public void ReplaceModelAndBindings(List<SceneObject> replaceList)
    {
        for (var i = 0; i < replaceList.Count && i < sourceList.Count; i++)
            replaceList[i].Transform.SetParent(sourceList[i].Transform.Parent, keepWorldPose: false);
        ReplaceBindings(replaceList);
    }

    protected override void Awake()
    {
        foreach (var source in sourceList)
            bindingDict.TryAdd(source, []);
        if (Get<TimelinePlayer>() is not { } player)
            return;
        foreach (var track in player.Outputs)
        {
            var bound = player.BindingOf(track);
            if ((bound as SceneObject ?? (bound as LayerPlayer)?.Object) is { } source && bindingDict.TryGetValue(source, out var tracks))
                tracks.Add(track);
        }
    }

    protected override void OnDestroy() => bindingDict.Clear();
}
