using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Puts an object into a character's hand while the clip plays.</summary>
public sealed class BindingAsset : TimelineClipAsset
{
    /// <summary>Name under which the timeline references the object.</summary>
    public string bindingObject = "";

    /// <summary>Name under which the timeline references the parent that the object returns to.</summary>
    public string bindingObjectParent = "";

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
            // Skips an object that another clip has put into the other hand.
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
