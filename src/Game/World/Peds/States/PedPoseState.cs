using Veyra.Config;

namespace Veyra.World.Peds;

/// <summary>Another player strikes a pose or dances.</summary>
public sealed class PedPoseState : PedBusyState
{
    readonly PoseEffect effect = new();
    int shown;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = 0;
    }

    /// <summary>Plays the pose with the reported id. Only the id is used, since the other client's paths can't be trusted.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (Owner.Data?.Action?.CustomAction?.PoseDataID is not { } id || id == shown
            || !ConfigLoader.PoseDataMap.TryGetValue(id, out var pose))
            return;
        shown = id;
        Animation.PlayFromStart(pose.clipFilePath);
        effect.Show(Owner, pose.effectFilePath, pose.effectBandType, pose.effectDelayTime).Forget();
    }

    public override void OnExit() => effect.End();
}
