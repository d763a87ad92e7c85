using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Moves and rotates an object between two local poses, with smooth acceleration at both ends.</summary>
public sealed class TransformAsset : TimelineClipAsset
{
    public Vector3 from, to;

    /// <summary>Rotations at the start and at the end, in degrees.</summary>
    public Vector3 fromAngles, toAngles;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) =>
        new TransformClip(this, Angles.ToRotation(fromAngles), Angles.ToRotation(toAngles));

    sealed class TransformClip(TransformAsset asset, Quaternion first, Quaternion last) : TimelineBehaviour
    {
        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            var share = time / duration;
            share *= share * (3 - 2 * share);
            (bound as SceneObject)?.Transform.SetLocalPose(Vector3.Lerp(asset.from, asset.to, share), Quaternion.Slerp(first, last, share));
        }
    }
}
