using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// To a place beside something in the scene.
public sealed class MoveToTransformAsset : TimelineClipAsset
{
    /// The name under which the timeline knows it.
    public string target = "";

    /// In the world's directions.
    public Vector3 targetRelativePosition;

    /// Degrees.
    public Vector3 targetRelativeRotation;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) =>
        new MoveToTransformClip(this, player.Reference<Transform>(target));

    sealed class MoveToTransformClip(MoveToTransformAsset asset, Transform? target) : MovingClip
    {
        protected override (Vector3 Place, Quaternion Turn)? FindTarget(PlayerController player) => Of(target) is not { } found ? null
            : (found.Place + asset.targetRelativePosition, Angles.ToRotation(asset.targetRelativeRotation) * found.Turn);
    }
}
