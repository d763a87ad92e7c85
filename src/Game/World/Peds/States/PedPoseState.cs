using Veyra.Config;

namespace Veyra.World.Peds;

/// He shows others something with his whole body.
public sealed class PedPoseState : PedBusyState
{
    readonly PoseEffect effect = new();
    int shown;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = 0;
    }

    /// Which one is said by a number. What else his game may say of it is a stranger's word.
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
