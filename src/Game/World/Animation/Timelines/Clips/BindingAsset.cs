using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// Somebody holds a thing in his hand while the clip plays.
public sealed class BindingAsset : TimelineClipAsset
{
    /// The names under which the timeline knows the thing, and where it belongs otherwise.
    public string bindingObject = "", bindingObjectParent = "";

    public BindingType bindingType;

    public enum BindingType { LeftHand, RightHand }

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new BindingClip(player.Reference<Transform>(bindingObject),
        player.Reference<Transform>(bindingObjectParent), bindingType == BindingType.RightHand ? "weapon_holder" : "weapon_holder_l");

    sealed class BindingClip(Transform? thing, Transform? home, string hand) : TimelineBehaviour
    {
        Transform? holder;
        bool isDone;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (isDone || thing.Alive() == null || bound is not SceneObject body)
                return;
            isDone = true;
            if ((holder = body.Transform.FindDeep(hand)) != null)
                Put(holder);
            else
                Log.Error($"BindingPoint is null: '{body.Name}' has no '{hand}'.");
        }

        public override void OnClipEnd()
        {
            // Another clip may have put it into the other hand.
            if (isDone && thing.Alive() is { } held && held.Parent == holder)
                Put(home);
            isDone = false;
        }

        void Put(Transform? parent)
        {
            thing!.SetParent(parent, keepWorldPose: false);
            thing.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        }
    }
}
