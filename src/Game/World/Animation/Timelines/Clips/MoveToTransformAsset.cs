using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Moves the local player to a position beside an object of the scene.</summary>
public sealed class MoveToTransformAsset : TimelineClipAsset
{
    /// <summary>Name under which the timeline references the object.</summary>
    public string target = "";

    /// <summary>Offset from the object in metres, in world space.</summary>
    public Vector3 targetRelativePosition;

    /// <summary>Rotation relative to the object, in degrees.</summary>
    public Vector3 targetRelativeRotation;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) =>
        new MoveToTransformClip(this, player.Reference<Transform>(target));

    sealed class MoveToTransformClip(MoveToTransformAsset asset, Transform? target) : MovingClip
    {
        protected override (Vector3 Place, Quaternion Turn)? FindTarget(PlayerController player) => Of(target) is not { } found ? null
            : (found.Place + asset.targetRelativePosition, Angles.ToRotation(asset.targetRelativeRotation) * found.Turn);
    }
}
