using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// Moves and turns something from one place below its parent to another, gently at both ends.
public sealed class TransformAsset : TimelineClipAsset
{
    public Vector3 from, to;

    /// In degrees.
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
